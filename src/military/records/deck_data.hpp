#pragma once
#include "engine/core/describe.hpp"
#include "foundation/repository.hpp"

class ConfigService;

enum class DeckCardContext { Unset = -1, Mandatory, Additional };
BOOST_DESCRIBE_ENUM(DeckCardContext, Unset, Mandatory, Additional)
BOOST_DEFINE_ENUM_CLASS(DeckType, Attacker, Defender)

// A deck of cards. Each row lists unit ids by position. An empty id stands for an empty position.
struct MilitaryDeckData {
    static constexpr auto Version = "MilitaryDeckData_v1";
    using Row = std::vector<std::string>;

    Row MandatoryCards;
    Row FreeCards;  // is stored, but not shown on any screen
    int AvailableFreeCardSlots = 1;
    int UnlockedFreeCardSlots = 1;

    engine::Event<std::string, DeckCardContext, int> OnDeckCardChanged;  // passes the new id, its row and its position

    Row AllCards() const;
    Row& getCards(DeckCardContext context) {
        return context == DeckCardContext::Additional ? FreeCards : MandatoryCards;
    }

    void SetCard(const std::string& id, DeckCardContext context, int index);  // makes the row longer if necessary
    void RemoveCard(DeckCardContext context, int index);
    // Removes the first card with this id; returns false if there is none.
    bool RemoveCard(DeckCardContext context, const std::string& id);
    void CleanUpLists();  // removes empty positions, so that later cards move up

    DESCRIBE(MilitaryDeckData, (MandatoryCards, FreeCards, AvailableFreeCardSlots, UnlockedFreeCardSlots))
};

// Stores the defence deck. It is not used in fights: other players fight against a copy of the attack deck.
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
    int Level = 0;  // includes the bonus of the card's slot

    DESCRIBE(OpponentCardData, (Id, Level))
};

// A player's deck as the server stores it, for fights of other players against it.
struct OpponentDeckData {
    static constexpr auto Version = "OpponentDeckData_v1";

    std::vector<OpponentCardData> Deck;

    DESCRIBE(OpponentDeckData, (Deck))
};
