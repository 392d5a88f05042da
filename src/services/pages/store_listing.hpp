#pragma once
#include "engine/platform/local_store.hpp"
#include "shell/texts/localize.hpp"

// On the desktop, the game shows its own store with sample products. This sets the name of a product in the player's
// language.
class LocalStoreListing : public engine::Component {
public:
    void Construct(const engine::LocalProduct& product) {
        _title->Show({product.Title});
        _description->Show({product.Description}, product.Amount);
    }

private:
    engine::Ref<Localize> _title, _description;
    DESCRIBE(LocalStoreListing, (_title, _description))
};
