#pragma once
#include <filesystem>

#include "routes.hpp"

namespace server {

struct SharedKeys;

// The publisher's web pages, from design/server/pages: a folder for each language, and one frame for all pages.
class Pages {
public:
    Pages(Routes& routes, const std::filesystem::path& designFolder, const SharedKeys& keys);

private:
    Answer getTicket(const Call& call) const;
    Answer getPromotion(const Call& call) const;
    Answer getStore(const Call& call) const;

    std::string bodyOf(const std::string& language, const std::string& name, const std::string& value = "") const;
    Answer pageOf(const std::string& body) const;

    const std::filesystem::path _folder;
    const SharedKeys& _keys;
};

}
