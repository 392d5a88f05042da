#pragma once
// How the town's offers put names and numbers into words.
#include "economy/kingdom_data.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/texts/localize.hpp"
#include "shell/texts/wording.hpp"

inline TextId TownName(const TownData& town) { return {town.Template->NameLocalisationKey}; }
