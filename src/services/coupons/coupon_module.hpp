#pragma once
#include <set>

#include "backend/save/deeds.hpp"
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

// A code that the coupon service was asked about, until its answer is booked.
struct CouponDeed {
    static constexpr auto Kind = "Coupon";

    std::string Code;
    DESCRIBE(CouponDeed, (Code))
};

// The codes whose goods this save game has, in lower case.
struct RedeemedCoupons {
    static constexpr auto Version = "RedeemedCoupons_v1";

    std::set<std::string> Codes;
    DESCRIBE(RedeemedCoupons, (Codes))
};

class CouponModule;

// The window in which the player enters a code. The button is enabled when the code has the right form. Below it, the
// service's answer is shown.
class CouponWindow : public PopupViewModel {
public:
    void Construct(CouponModule& module, const Localizer& localizer);

    const std::string& Code() const { return InputField->Text(); }
    void ShowChecking() { show({"coupon.checking"}, _neutralColour); }
    void ShowSuccess(const CouponPackage& package);
    void ShowUnreadable(bool isAskedAgain);  // whether the game itself repeats the request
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
    engine::Ref<engine::Label> _goods;            // what the last code has brought
    std::map<std::string, TextId> _namesOfGoods;  // each has a version for exactly one
    engine::Ref<engine::Node> _waiting;
    std::string controlPattern = R"(^[a-zA-Z0-9]{4}\-[a-zA-Z0-9]{4}\-[a-zA-Z0-9]{4}$)";
    engine::Colour _neutralColour, _goodColour, _badColour;

    engine::Ref<CouponModule> _module;
    const Localizer* _localizer = nullptr;
    DESCRIBE(CouponWindow,
             (sendButton, _reportButton, InputField, MessageText, _goods, _namesOfGoods, _waiting, controlPattern,
              _neutralColour, _goodColour, _badColour, OnRedeemed, OnRefused, StartCouponChecking, ReportError),
             PopupViewModel)
};

// Sends codes to the publisher's coupon service, one after the other. If the player closes the window meanwhile, or
// even the game, the code is redeemed nevertheless. Each code counts once in a save game.
class CouponModule : public engine::Object, public IModule {
public:
    CouponModule(engine::HttpClient& http, const QuillopConfig& config, const RequestHandler& backend,
                 RedeemedCoupons& redeemed, DeedService& deeds, PopupHandler& popups);

    void SetCouponModule(const std::string& salt, int gameId, bool autoSupport);
    void OpenCouponInputWindow();
    void StartCouponChecking();
    bool IsChecking() const { return !_checkedCode.empty(); }

    engine::Event<> OnOpenCouponWindow, OnCloseCouponWindow, OnTicketRequested;
    engine::Event<CouponPackage&> CouponRedeemable;  // the listener leaves in the package what the player has got

private:
    engine::Routine check(Deed<CouponDeed> deed);
    void finish(const Deed<CouponDeed>& deed, Coupon coupon, bool mayBeUsedUp);
    std::string addressOf(const std::string& code) const;
    void show(const Coupon& coupon, bool isAskedAgain);
    void onWindowClosed() { OnCloseCouponWindow(); }
    CouponWindow* openWindow() const { return _window && !_window->IsClosed() ? _window.Get() : nullptr; }

    engine::HttpClient& _http;
    const QuillopConfig& _config;
    const RequestHandler& _backend;
    RedeemedCoupons& _redeemed;
    DeedService& _deeds;
    PopupHandler& _popups;
    std::string _couponSalt;
    int _paymentGameID = 0;
    bool _autoSupport = false;
    std::string _checkedCode;  // the one whose answer the window waits for; empty if there is none
    engine::Ref<CouponWindow> _window;
};

}
