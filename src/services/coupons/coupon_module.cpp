#include "coupon_module.hpp"

#include <regex>

#include "backend/crypto_helper.hpp"
#include "engine/net/http.hpp"
#include "engine/records/encoding.hpp"
#include "engine/records/json.hpp"
#include "foundation/quillop_config.hpp"
#include "services/pages/cross_promotion.hpp"

namespace Quillop::Modules {

using engine::Json;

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
        if (amount.Kind != Json::Number) return {};
        coupon.Package.emplace_back(goods, std::strtod(amount.Text.c_str(), nullptr));
    }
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
    if (sendButton->IsInteractable()) _module->StartCouponChecking();
}

void CouponWindow::ReportError() {
    _module->StartCouponChecking();
    _module->OnTicketRequested();
}

void CouponWindow::ShowSuccess() {
    offerReport(false);
    show({"coupon.success"}, _goodColour);
    OnRedeemed();
}

void CouponWindow::ShowUnreadable() {
    show({"coupon.unreadable"}, _badColour);
    OnRefused();
}

void CouponWindow::ShowRefusal(const std::string& message) {
    offerReport(false);
    show({'=' + translated(message)}, _badColour);
    OnRefused();
}

void CouponWindow::SetSendButtonAsErrorSendButton(const std::string& message) {
    ShowRefusal(translated(message) + '\n' + _localizer->Localize("coupon.report"));
    offerReport(true);
}

void CouponWindow::show(const TextId& text, const engine::Colour& colour) {
    MessageText->Show(text);
    MessageText->Owner().Get<engine::Label>()->Fill = colour;
}

void CouponWindow::offerReport(bool isOffered) {
    sendButton->Owner().SetActive(!isOffered);
    _reportButton->Owner().SetActive(isOffered);
}

std::string CouponWindow::translated(const std::string& message) const {
    const auto known = _knownMessages.find(message);
    return known == _knownMessages.end() ? message : _localizer->Localize(known->second.Name);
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
    if (std::exchange(_isChecking, true)) return _window->ShowChecking();
    const std::string& code = _window->Code();
    const std::string query = Format("id={0}&os={1}&code={2}&hash={3}", _paymentGameID, OsAndStoreHelper::OS,
                                     engine::EscapeForUrl(code), CryptoHelper::CreateMD5(code + '_' + _couponSalt));
    _http.Send({.Address = _config.couponUrl + "/coupon-system/src/compare.php?" + query, .MaxBytes = 64 << 10},
               {this, &CouponModule::onAnswer});
}

// The address and the body are not logged, because they may contain a code that can still be used.
void CouponModule::onAnswer(const engine::HttpAnswer& answer) {
    _isChecking = false;
    CouponWindow* window = openWindow();
    if (answer.Result != engine::HttpAnswer::Success) {
        engine::LogWarning("Coupon Data Error: " + answer.Problem);
        if (window) window->ShowUnreadable();
        return;
    }
    const Coupon coupon = Coupon::Parse(answer.Body);
    engine::LogInfo("Coupon " + coupon.State + ": " + coupon.Message);
    if (coupon.State == "success") CouponRedeemable(coupon.Package);
    if (!window) return;

    if (coupon.State.empty()) window->ShowUnreadable();
    else if (coupon.State == "success") window->ShowSuccess();
    else if (coupon.State == "error" && _autoSupport) window->SetSendButtonAsErrorSendButton(coupon.Message);
    else if (coupon.State == "error" || coupon.State == "warning") window->ShowRefusal(coupon.Message);
}

}
