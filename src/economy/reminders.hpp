#pragma once
#include "shell/reminders.hpp"

class KingdomData;
class ProductionBonusService;

// Reminds the player of towns that will be built, and of the end of the production bonus.
class EconomyReminders : public ReminderSource {
public:
    void Construct(const KingdomData& kingdom, const ProductionBonusService& bonus) {
        _kingdom = &kingdom;
        _bonus = &bonus;
    }

private:
    void addTo(Reminders& reminders) override;

    const KingdomData* _kingdom = nullptr;
    const ProductionBonusService* _bonus = nullptr;
    DESCRIBE(EconomyReminders, (), ReminderSource)
};
