#pragma once
#include "engine/platform/local_store.hpp"
#include "shell/texts/localize.hpp"

// Names the goods on the sheet of the desktop's store in the player's language. Its shelf holds the ids of the texts.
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
