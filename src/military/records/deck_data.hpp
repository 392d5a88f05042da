#pragma once
#include "engine/core/describe.hpp"
#include "foundation/repository.hpp"

class ConfigService;

enum class DeckCardContext { Unset = -1, Mandatory, Additional };
BOOST_DESCRIBE_ENUM(DeckCardContext, Unset, Mandatory, Additional)
BOOST_DEFINE_ENUM_CLASS(DeckType, Attacker, Defender)

// A deck: two rows of unit ids by position. An empty id is an empty position.
struct MilitaryDeckData {
    static constexpr auto Version = "MilitaryDeckData_v1";
    using Row = std::vector<std::string>;

    Row MandatoryCards;
    Row FreeCards;  // only stored: no screen shows this row
    int AvailableFreeCardSlots = 1;
    int UnlockedFreeCardSlots = 1;

    engine::Event<std::string, DeckCardContext, int> OnDeckCardChanged;  // the new id, its row and its position

    Row AllCards() const;
    Row& getCards(DeckCardContext context) {
        return context == DeckCardContext::Additional ? FreeCards : MandatoryCards;
    }

    void SetCard(const std::string& id, DeckCardContext context, int index);  // lengthens the row if need be
    void RemoveCard(DeckCardContext context, int index);
    bool RemoveCard(DeckCardContext context, const std::string& id);  // its first position, if it has one
    void CleanUpLists();                                              // closes the gaps

    DESCRIBE(MilitaryDeckData, (MandatoryCards, FreeCards, AvailableFreeCardSlots, UnlockedFreeCardSlots))
};

// The stored defence deck. Other players do not fight it, but a copy of the attack deck.
class DefenseDeckDataRepository : public GenericDataRepository<MilitaryDeckData, SaveKey::MilitaryDeckData> {
public:
    DefenseDeckDataRepository(Repositories& all, const ConfigService& config)
        : GenericDataRepository(all), _config(config) {}

private:
    void LoadDataSpecific() override;

    const ConfigService& _config;
};

struct OpponentCardData {
    std::string Id;
    int Level = 0;  // with the bonus of its slot

    DESCRIBE(OpponentCardData, (Id, Level))
};

// A player's defence as the server keeps it for his opponents.
struct OpponentDeckData {
    static constexpr auto Version = "OpponentDeckData_v1";

    std::vector<OpponentCardData> Deck;

    DESCRIBE(OpponentDeckData, (Deck))
};
