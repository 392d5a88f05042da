#include "gallery.hpp"

using namespace engine;

void GalleryPurse::count() {
    _money += Gain;
    show();
    _blink->Play();
}

void GalleryTalk::Say() {
    if (_input->Text().empty()) return;
    _bubble.Create(Owner()).GetActive<Label>()->SetText(_input->Text());
    _input->SetText("");
}

Routine GalleryRunner::run() {
    while (true) {
        _tweens->Start(_way = Progress(*this, &GalleryRunner::moveTo, 1.5f).By(_ease));
        co_await Seconds(2.5);
    }
}

void GalleryRunner::moveTo(float share) {
    Rect& rect = Rect::In(Owner());
    rect.SetAnchorMin({share, 0.5f});
    rect.SetAnchorMax({share, 0.5f});
}

void GallerySprites::OnCreated() {
    for (const std::string& name : _sprites->Names()) {
        if (!name.starts_with(_folder + "/")) continue;
        Image& icon = _icon.Create(Owner());
        icon.Sprite = {name};
        icon.Owner().Name = name.substr(_folder.size() + 1);
    }
}

void GalleryPlatform::Construct(engine::Store& store, engine::RewardedAds& ads) {
    _store = &store;
    _ads = &ads;
}

void GalleryPlatform::onBought(engine::StoreResult result, const engine::StorePurchase& purchase) {
    if (result == engine::StoreResult::Paid) _store->Finish(purchase.TransactionId);
    show(engine::NameOf(result));
}

void GalleryPlatform::onWatched(engine::AdResult result) { show(engine::NameOf(result)); }

void GalleryPlatform::show(const std::string& answer) {
    _answer->SetText(answer + ", unfinished purchases: " + std::to_string(_store->Unfinished().size()));
}
