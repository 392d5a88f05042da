#pragma once
#include "backend/accounts/backend_user.hpp"
#include "engine/core/clipboard.hpp"
#include "shell/texts/localize.hpp"

// Shows the ID and the PIN that lead back to a kingdom. Copy puts both on the clipboard.
class AccountKey : public engine::Component {
public:
    void Construct(engine::Clipboard& clipboard) { _clipboard = &clipboard; }
    void Show(const Credentials& account) { _text->SetParameters(account.UserId, account.CurrentPin); }
    void Copy() { _clipboard->SetText(_label->Text); }

private:
    engine::Ref<Localize> _text;
    engine::Ref<engine::Label> _label;
    engine::Clipboard* _clipboard = nullptr;
    DESCRIBE(AccountKey, (_text, _label, Copy))
};
