#pragma once
#include <string>

// The language codes of the publisher's services: "de" becomes "DE", and an unknown language "EN".
namespace LanguageHelper {
std::string GetLanguageCode(const std::string& language);
std::string GetLowerCaseCode(const std::string& language);
}

// The language codes of the publisher's games pages, which name six languages after their countries.
namespace QuillopLanguageHelper {
std::string GetLanguageCode(const std::string& language);
}
