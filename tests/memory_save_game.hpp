#pragma once
#include "foundation/repository.hpp"

// A save game that is only kept in memory.
struct MemorySaveGame : IDataRepository {
    std::string GetText(const std::string& key) override { return Texts.contains(key) ? Texts[key] : ""; }
    void SetText(const std::string& key, std::string text) override { Texts[key] = std::move(text); }

    std::map<std::string, std::string> Texts;
};
