#pragma once
#include <string>

// The codes under which the publisher's services know a device's language: "de" is "DE", an unknown one "EN".
namespace LanguageHelper {
std::string GetLanguageCode(const std::string& language);
std::string GetLowerCaseCode(const std::string& language);
}

// The same for its games pages, which name six languages after their countries.
namespace QuillopLanguageHelper {
std::string GetLanguageCode(const std::string& language);
}
