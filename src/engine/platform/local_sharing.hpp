#pragma once
#include "engine/core/clipboard.hpp"
#include "engine/core/scenes.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/show_hide.hpp"
#include "sharing.hpp"

namespace engine {

// Shows a text and copies it to the clipboard. It removes itself after it was closed.
class LocalShareSheet : public Component {
public:
    void Construct(const SharedText& text, Clipboard& clipboard) {
        _clipboard = &clipboard;
        _chooserTitle->SetText(text.ChooserTitle);
        _subject->SetText(text.Subject);
        _text->SetText(text.Text);
    }
    void Close() { _sheet->Hide(); }
    Event<> OnCopied, OnClosed;

private:
    void OnCreated() override { _sheet->Show(); }
    void Copy() {
        _clipboard->SetText(_text->Text);
        OnCopied();
    }
    void Remove() {
        OnClosed();
        Owner().Destroy();
    }

    Ref<ShowHide> _sheet;
    Ref<Label> _chooserTitle, _subject, _text;
    Clipboard* _clipboard = nullptr;
    DESCRIBE(LocalShareSheet, (_sheet, _chooserTitle, _subject, _text, OnCopied, Copy, Close, Remove))
};

// A desktop has no share sheet. The template "LocalShare" takes its place.
class LocalSharing : public Sharing {
public:
    explicit LocalSharing(World& world) : _world(world) {}

    void Share(const SharedText& text, Callback<> whenClosed) override {
        if (!_sheet)
            _sheet = &Template<LocalShareSheet>{"LocalShare"}.Create(Scenes::Overlay(_world), SharedText(text));
        _sheet->OnClosed.Add(std::move(whenClosed));
    }
    void Dismiss() override {
        if (_sheet) _sheet->Close();
    }

private:
    World& _world;
    Ref<LocalShareSheet> _sheet;
};

}
