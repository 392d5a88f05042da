#pragma once
// Texts with names and numbers for the town's offers.
#include "economy/kingdom_data.hpp"
#include "foundation/currency_formatting.hpp"
#include "shell/texts/localize.hpp"
#include "shell/texts/wording.hpp"

inline TextId TownName(const TownData& town) { return {town.Template->NameLocalisationKey}; }
