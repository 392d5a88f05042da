#pragma once
#include "engine/ui/button.hpp"
#include "engine/ui/text_input.hpp"
#include "foundation/module_manager.hpp"
#include "shell/texts/localize.hpp"
#include "shell/views/popups.hpp"

namespace engine {
class HttpClient;
struct HttpAnswer;
}
struct QuillopConfig;

namespace Quillop::Modules {

using CouponPackage = std::vector<std::pair<std::string, double>>;  // names of the goods and their amounts

// The answer of the coupon service about a code.
struct Coupon {
    static Coupon Parse(const std::string& json);  // State is empty if the answer cannot be read

    std::string State, Message;
    CouponPackage Package;
};

class CouponModule;

// The window in which the player enters a code. The button is enabled when the code has the right form. Below it, the
// service's answer is shown.
class CouponWindow : public PopupViewModel {
public:
    void Construct(CouponModule& module, const Localizer& localizer);

    const std::string& Code() const { return InputField->Text(); }
    void ShowChecking() { show({"coupon.checking"}, _neutralColour); }
    void ShowSuccess();
    void ShowUnreadable();
    void ShowRefusal(const std::string& message);
    void SetSendButtonAsErrorSendButton(const std::string& message);

    engine::Event<> OnRedeemed, OnRefused;

private:
    void OnFrame(float) override;
    void OnStart() override { InputField->Focus(); }
    void CheckCode();
    void StartCouponChecking();
    void ReportError();
    void show(const TextId& text, const engine::Colour& colour);
    void offerReport(bool isOffered);
    std::string translated(const std::string& message) const;

    engine::Ref<engine::Button> sendButton, _reportButton;
    engine::Ref<engine::TextInput> InputField;
    engine::Ref<Localize> MessageText;
    engine::Ref<engine::Node> _waiting;
    std::string controlPattern = R"(^[a-zA-Z0-9]{4}\-[a-zA-Z0-9]{4}\-[a-zA-Z0-9]{4}$)";
    // Translations of the service's messages, which are always in English.
    std::map<std::string, TextId> _knownMessages;
    engine::Colour _neutralColour, _goodColour, _badColour;

    engine::Ref<CouponModule> _module;
    const Localizer* _localizer = nullptr;
    DESCRIBE(CouponWindow,
             (sendButton, _reportButton, InputField, MessageText, _waiting, controlPattern, _knownMessages,
              _neutralColour, _goodColour, _badColour, OnRedeemed, OnRefused, StartCouponChecking, ReportError),
             PopupViewModel)
};

// Sends codes to the publisher's coupon service, one after the other. If the player closes the window meanwhile, the
// code is redeemed nevertheless.
class CouponModule : public engine::Object, public IModule {
public:
    CouponModule(engine::HttpClient& http, const QuillopConfig& config, PopupHandler& popups)
        : _http(http), _config(config), _popups(popups) {}

    void SetCouponModule(const std::string& salt, int gameId, bool autoSupport);
    void OpenCouponInputWindow();
    void StartCouponChecking();
    bool IsChecking() const { return _isChecking; }

    engine::Event<> OnOpenCouponWindow, OnCloseCouponWindow, OnTicketRequested;
    engine::Event<CouponPackage> CouponRedeemable;

private:
    void onAnswer(const engine::HttpAnswer& answer);
    void onWindowClosed() { OnCloseCouponWindow(); }
    CouponWindow* openWindow() const { return _window && !_window->IsClosed() ? _window.Get() : nullptr; }

    engine::HttpClient& _http;
    const QuillopConfig& _config;
    PopupHandler& _popups;
    std::string _couponSalt;
    int _paymentGameID = 0;
    bool _autoSupport = false;
    bool _isChecking = false;
    engine::Ref<CouponWindow> _window;
};

}
