/*
 * Takes a coupon code from the window to the coupon service and books the answer. CouponWindow
 * lets a well-formed code through to CouponModule, which begins a deed for it; check saves that
 * deed, sends the code and hands the parsed answer to finish. There the code is recorded, its
 * goods are announced to the listener, and the window shows the result if it still waits for this
 * code. The deed outlives an unclear answer, so that the code can be sent again.
 */
#include "coupon_module.hpp"

#include <boost/algorithm/string/replace.hpp>
#include <regex>

#include "backend/crypto_helper.hpp"
#include "engine/core/characters.hpp"
#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/record_members.hpp"
#include "foundation/quillop_config.hpp"
#include "services/pages/cross_promotion.hpp"
#include "shell/texts/wording.hpp"

template struct engine::RecordText<Quillop::Modules::CouponDeed>;
template struct engine::RecordText<Quillop::Modules::RedeemedCoupons>;

namespace Quillop::Modules {

using engine::Json;

// A member that is missing or of the wrong kind reads as empty, and broken JSON gives an empty
// coupon. An empty State is what finish takes for an unclear answer.
Coupon Coupon::Parse(const std::string& json) try {
    constexpr std::size_t maxMessageBytes = 200;
    const Json answer = Json::Parse(json);
    const auto member = [&](const char* name, Json::Kinds kind) {
        const Json* found = answer.Find(name);
        return found && found->Kind == kind ? *found : Json();
    };
    Coupon coupon{member("State", Json::String).Text.substr(0, maxMessageBytes),
                  member("Message", Json::String).Text.substr(0, maxMessageBytes),
                  {}};
    for (const auto& [goods, amount] : member("Package", Json::Object).Parts) {
        // One amount that is no number voids the whole coupon, so that no package is booked in
        // part.
        if (amount.Kind != Json::Number) return {};
        coupon.Package.emplace_back(goods, std::strtod(amount.Text.c_str(), nullptr));
    }
    // Success without goods counts as unreadable; otherwise finish would record the code as
    // redeemed though it brought nothing.
    if (coupon.State == "success" && coupon.Package.empty()) return {};
    return coupon;
} catch (const engine::JsonError&) {
    return {};
}

void CouponWindow::Construct(CouponModule& module, const Localizer& localizer) {
    _module = &module;
    _localizer = &localizer;
    InputField->OnChanged.Add({this, &CouponWindow::CheckCode});
    InputField->OnSubmitted.Add({this, &CouponWindow::StartCouponChecking});
}

void CouponWindow::OnFrame(float) { _waiting->SetActive(_module->IsChecking()); }

// When the player changes the code, the former answer is no longer relevant, and neither is the offer to report an
// error.
void CouponWindow::CheckCode() {
    sendButton->SetInteractable(std::regex_match(Code(), std::regex(controlPattern)));
    offerReport(false);
    show({"coupon.enter"}, _neutralColour);
}

void CouponWindow::StartCouponChecking() {
    // Submitting in the input field bypasses the button, so the button's state, set by CheckCode,
    // is asked here too.
    if (sendButton->IsInteractable()) _module->StartCouponChecking();
}

void CouponWindow::ReportError() {
    _module->StartCouponChecking();
    _module->OnTicketRequested();
}

void CouponWindow::ShowSuccess(const CouponPackage& package) {
    offerReport(false);
    // This clears the list of goods, so the new list has to be set after it.
    show({"coupon.success"}, _goodColour);
    std::string goods;
    for (const auto& [name, amount] : package) {
        const auto text = _namesOfGoods.find(name);
        // Goods without a designed name are left out of the text only; the package has already
        // been handed to the listener.
        if (text == _namesOfGoods.end()) continue;
        if (!goods.empty()) goods += ", ";
        const std::string line = _localizer->Localize(Counted(text->second.Name, amount).Name, amount);
        goods += boost::replace_all_copy(line, " ", "\u00a0");  // breaks lines only between the goods
    }
    _goods->SetText(goods);
    OnRedeemed();
}

void CouponWindow::ShowUnreadable(bool isAskedAgain) {
    show({isAskedAgain ? "coupon.pending" : "coupon.unreadable"}, _badColour);
    OnRefused();
}

void CouponWindow::ShowRefusal(const std::string& message) {
    offerReport(false);
    show({'=' + translated(message)}, _badColour);
    OnRefused();
}

// The message is translated before the line about reporting is added, because a joined text that
// still began with an id would be looked up as a whole. The offer comes last, as ShowRefusal
// withdraws it.
void CouponWindow::SetSendButtonAsErrorSendButton(const std::string& message) {
    ShowRefusal(translated(message) + '\n' + _localizer->Localize("coupon.report"));
    offerReport(true);
}

void CouponWindow::show(const TextId& text, const engine::Colour& colour) {
    _goods->SetText("");
    MessageText->Show(text);
    MessageText->Owner().Get<engine::Label>()->Fill = colour;
}

// The two buttons take turns: exactly one of them is set active.
void CouponWindow::offerReport(bool isOffered) {
    sendButton->Owner().SetActive(!isOffered);
    _reportButton->Owner().SetActive(isOffered);
}

// The game's own server sends the id of a text, other services a sentence.
std::string CouponWindow::translated(const std::string& message) const {
    return message.starts_with("coupon.") ? _localizer->Localize(message) : message;
}

CouponModule::CouponModule(engine::HttpClient& http, const QuillopConfig& config, const RequestHandler& backend,
                           RedeemedCoupons& redeemed, DeedService& deeds, PopupHandler& popups)
    : _http(http), _config(config), _backend(backend), _redeemed(redeemed), _deeds(deeds), _popups(popups) {
    deeds.Register(*this, &CouponModule::check);
}

void CouponModule::SetCouponModule(const std::string& salt, int gameId, bool autoSupport) {
    _couponSalt = salt;
    _paymentGameID = gameId;
    _autoSupport = autoSupport;
}

void CouponModule::OpenCouponInputWindow() {
    if (openWindow()) return;
    OnOpenCouponWindow();
    _window = &_popups.Create(engine::Template<CouponWindow>{"CouponWindow"});
    _window->OnClose.Add({this, &CouponModule::onWindowClosed});
    _window->StartInAnimation();
}

void CouponModule::StartCouponChecking() {
    if (!openWindow()) return;
    // One code is checked at a time; another attempt meanwhile only shows the waiting text again.
    if (IsChecking()) return _window->ShowChecking();
    // Set before the deed begins, because finish compares it with the deed's code to tell whether
    // the window waits for this answer.
    _checkedCode = _window->Code();
    _deeds.Begin(CouponDeed{_checkedCode});
}

// The service knows by the id that it is the same player who sends the code again. The address and the body are not
// logged, because they may contain a code that can still be used.
engine::Routine CouponModule::check(Deed<CouponDeed> deed) {
    const auto saving = _deeds.Save(deed);
    co_await saving;
    // Nothing has been sent yet, so the code cannot be used up and the deed may end.
    if (saving->Failure) co_return finish(deed, {}, false);
    // Lower case gives AB12-CD34-EF56 and ab12-cd34-ef56 the same id, while the user id keeps
    // players apart.
    const std::string id = CryptoHelper::CreateMD5(_backend.UserId() + '_' + engine::ToLower(deed.Code));
    const auto answer =
        _http.Send({.Address = addressOf(deed.Code), .Headers = {{"Idempotency-Key", id}}, .MaxBytes = 64 << 10});
    co_await answer;
    if (answer->Result != engine::HttpAnswer::Success) engine::LogWarning("Coupon Data Error: " + answer->Problem);
    // A status from 400 to 499 means that the service turned the request down, so the deed ends
    // even without a readable answer. After a 503 or a lost connection it stays.
    const bool isRefused = answer->Status >= 400 && answer->Status < 500;
    finish(deed, answer->Result == engine::HttpAnswer::Success ? Coupon::Parse(answer->Body) : Coupon(), !isRefused);
}

// Without a clear answer, the service may have used up the code. So the deed stays, and the code is sent again later.
void CouponModule::finish(const Deed<CouponDeed>& deed, Coupon coupon, bool mayBeUsedUp) {
    engine::LogInfo("Coupon " + coupon.State + ": " + coupon.Message);
    std::string end = coupon.State == "success" ? "arrived" : coupon.State.empty() ? "" : "refused";
    // The insertion happens only on success, and its second member is false if the code was there
    // before. Then the goods are not announced again, even if the service reports success twice.
    if (coupon.State == "success" && !_redeemed.Codes.insert(engine::ToLower(deed.Code)).second) {
        coupon = {"warning", "coupon.used", {}};
        end = "";
    }
    // The listener gets the package by reference and may change it, so this must precede show,
    // which then lists what the player has really got.
    if (coupon.State == "success") CouponRedeemable(coupon.Package);
    if (deed.Code == _checkedCode) {
        // Ends the waiting state, so that the window accepts another code.
        _checkedCode.clear();
        if (openWindow()) {
            show(coupon, mayBeUsedUp);
            end = "";
        }
    }
    // The deed stays only if State is empty and the code may be used up. An empty State with
    // status 404 finishes it, and so does any State that could be read.
    if (!coupon.State.empty() || !mayBeUsedUp) _deeds.Finish(deed.Id, end);
}

// The hash is made from the code as typed, before it is escaped for the address.
std::string CouponModule::addressOf(const std::string& code) const {
    return _config.couponUrl + "/coupon-system/src/compare.php?" +
           Format("id={0}&os={1}&code={2}&hash={3}", _paymentGameID, OsAndStoreHelper::OS, engine::EscapeForUrl(code),
                  CryptoHelper::CreateMD5(code + '_' + _couponSalt));
}

// Uses the window unchecked, so the caller must have made sure that it is open.
void CouponModule::show(const Coupon& coupon, bool isAskedAgain) {
    if (coupon.State.empty()) _window->ShowUnreadable(isAskedAgain);
    else if (coupon.State == "success") _window->ShowSuccess(coupon.Package);
    else if (coupon.State == "error" && _autoSupport) _window->SetSendButtonAsErrorSendButton(coupon.Message);
    else if (coupon.State == "error" || coupon.State == "warning") _window->ShowRefusal(coupon.Message);
}

}
