#include "pages.hpp"

#include <algorithm>

#include "engine/core/characters.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/files.hpp"
#include "engine/records/hashes.hpp"
#include "seeds.hpp"

namespace server {

static std::string escapedForHtml(const std::string& text) {
    std::string escaped;
    for (const char letter : text) {
        if (std::string_view("<>&\"'").find(letter) == text.npos) escaped += letter;
        else escaped += "&#" + std::to_string(letter) + ';';
    }
    return escaped;
}

static std::string filledWith(std::string page, const std::string& value) {
    constexpr std::string_view blank = "{0}";
    if (const std::size_t place = page.find(blank); place != page.npos) page.replace(place, blank.size(), value);
    return page;
}

Pages::Pages(Routes& routes, const std::filesystem::path& designFolder, const SharedKeys& keys)
    : _folder(designFolder / "server/pages"), _keys(keys) {
    using enum Access;
    routes.Add("GET /*/pages/*", Anybody,
               [this](const Call& call) { return pageOf(bodyOf(call.Blanks[0], call.Blanks[1])); });
    routes.Add("GET /*/app_feedback/*", Anybody,
               [this](const Call& call) { return pageOf(bodyOf(call.Blanks[0], "feedback")); });
    routes.Add("GET /test_mob.php", Anybody,
               [this](const Call& call) { return pageOf(bodyOf("en", "event", call.Query.Name("event"))); });
    routes.Add("GET /index.php", Anybody, this, &Pages::getTicket);
    routes.Add("GET /promo/index.html", Anybody, this, &Pages::getPromotion);
    routes.Add("GET /store", Anybody, this, &Pages::getStore);
}

Answer Pages::getTicket(const Call& call) const {
    std::string signedText = _keys.supportSecret;
    for (const char* name : {"lang", "user", "game", "server"}) signedText += call.Query.Name(name);
    if (!IsSameSecret(call.Query.Name("hash"), engine::ToHex(HashOf(signedText, engine::Hash::Md5))))
        throw Refusal("the hash is wrong", 403);
    return pageOf(bodyOf(call.Query.Name("lang"), "ticket", call.Query.Name("user")));
}

Answer Pages::getPromotion(const Call& call) const {
    return pageOf(bodyOf(Fields::FromJson(call.Query.Name("crossPromoData")).Text("lang"), "games"));
}

// The address of this page names no language, so it is shown in both.
Answer Pages::getStore(const Call& call) const {
    const std::string packageId = call.Query.Name("id");
    return pageOf(bodyOf("en", "store", packageId) + "<hr>\n" + bodyOf("de", "store", packageId));
}

std::string Pages::bodyOf(const std::string& language, const std::string& name, const std::string& value) const {
    const auto isWord = [](const std::string& text) {
        return !text.empty() && std::ranges::all_of(text, [](char letter) { return letter >= 'a' && letter <= 'z'; });
    };
    for (const std::string& folder : {engine::ToLower(language), std::string("en")}) {
        if (!isWord(folder) || !isWord(name)) continue;  // keeps requests from reading files outside of the folder
        const std::filesystem::path file = _folder / folder / (name + ".html");
        std::error_code tooLong;
        if (exists(file, tooLong)) return filledWith(engine::ReadFile(file), escapedForHtml(value));
    }
    throw Refusal("there is no such page", 404);
}

Answer Pages::pageOf(const std::string& body) const {
    return {filledWith(engine::ReadFile(_folder / "frame.html"), body), 200, "text/html; charset=utf-8"};
}

}
