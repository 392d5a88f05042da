#include "language_helper.hpp"

#include <algorithm>
#include <map>
#include <set>

std::string LanguageHelper::GetLowerCaseCode(const std::string& language) {
    static const std::set<std::string> known{"af", "ar", "be", "bg", "ca", "cs", "da", "de", "el", "en",
                                             "es", "et", "eu", "fi", "fo", "fr", "he", "hr", "hu", "id",
                                             "is", "it", "ja", "ko", "lt", "lv", "nl", "no", "pl", "pt",
                                             "ro", "ru", "sk", "sl", "sv", "th", "tr", "uk", "vi", "zh"};
    return known.contains(language) ? language : "en";
}

std::string LanguageHelper::GetLanguageCode(const std::string& language) {
    std::string code = GetLowerCaseCode(language);
    std::ranges::transform(code, code.begin(), [](char letter) { return char(letter - 'a' + 'A'); });
    return code;
}

std::string QuillopLanguageHelper::GetLanguageCode(const std::string& language) {
    static const std::map<std::string, std::string> countries{{"cs", "CZ"}, {"da", "DK"}, {"el", "GR"},
                                                              {"pt", "BR"}, {"sv", "SE"}, {"vi", "VN"}};
    const auto found = countries.find(language);
    return found == countries.end() ? LanguageHelper::GetLanguageCode(language) : found->second;
}
