#pragma once
// Panels that move a configuration between the files of this device and the servers.
#include "backend/modules/routed_client.hpp"
#include "engine/records/files.hpp"
#include "fields.hpp"
#include "foundation/config/config.hpp"
#include "foundation/config/config_loader.hpp"
#include "foundation/encrypted_files.hpp"
#include "foundation/quillop_backend.hpp"

namespace {

const engine::Colour green{0.7f, 0.92f, 0.4f, 1}, red{1, 0.6f, 0.5f, 1}, yellow{1, 0.9f, 0.58f, 1};

// The file with the configuration that the game uses on this device. ConfigRepository is not used, because its Document
// has the address of the server that is running now.
FileRepository<Config> playedConfig(const engine::Files& files) { return {files, "file.json"}; }

}

// Loads a configuration from the publisher's content service, and uploads it. Between Decrypt and Encrypt, it can be
// edited as a file. If the game could not start with it, it is not uploaded.
class PushQuillopConfig : public engine::Component {
public:
    using Failure = QuillopBackend::Failure;

    void Construct(QuillopBackend& backend, const engine::Files& files, const ConfigLoader& loader) {
        _backend = &backend;
        _loader = &loader;
        _encrypted.emplace(playedConfig(files));
        _decrypted.emplace(files, "config.json");
        _decrypted->UseEncryption = false;
    }

    void Get() {
        if (const auto version = versionFromInput(_getButton))
            _backend->GetConfig(version->ToString(), {this, &PushQuillopConfig::onGot},
                                {this, &PushQuillopConfig::showFailure});
    }
    void Decrypt() {
        attempt("Decrypt", _decryptButton, [this] { _decrypted->Save(_encrypted->Load()); });
    }
    void Encrypt() {
        attempt("Encrypt", _encryptButton, [this] { _encrypted->Save(_decrypted->Load()); });
    }
    void Push() {
        const auto version = versionFromInput(_pushButton);
        if (!version) return;
        if (!_encrypted->HasFile()) return showFailure(Failure::NetworkError);
        Config config;
        if (!engine::Guard(typeid(*this), [&] { config = _encrypted->Load().WithVersion(*version); }))
            return _pushButton->Refuse();
        if (!_loader->IsPlayable(config)) return show("No game could play it", red);
        _outcome = "Push " + version->ToString();
        _backend->SetConfig(version->ToString(), config.ToJson(), {this, &PushQuillopConfig::onDone},
                            {this, &PushQuillopConfig::showFailure});
    }
    void SwitchOn() { setActive(true, _onButton); }
    void SwitchOff() { setActive(false, _offButton); }

private:
    using ButtonRef = engine::Ref<engine::Button>;

    void OnStart() override {
        const Version version = Version::FromString(defaultVersion);
        majorVersionText->SetText(std::to_string(version.major));
        minorVersionText->SetText(std::to_string(version.minor));
        incrementVersionText->SetText(std::to_string(version.increment));
    }

    // Returns nothing, and marks the button as refused, if a field contains anything but a number.
    std::optional<Version> versionFromInput(const ButtonRef& asking) const {
        const auto major = NumberIn(majorVersionText), minor = NumberIn(minorVersionText),
                   increment = NumberIn(incrementVersionText);
        if (major && minor && increment && std::min({*major, *minor, *increment}) >= 0)
            return Version{*major, *minor, *increment};
        engine::LogError("A version has three whole numbers.");
        asking->Refuse();
        return {};
    }

    // Runs `work`. If it fails because a file is missing or damaged, the error is logged, and the button is marked as
    // refused.
    void attempt(const std::string& action, const ButtonRef& asking, const std::function<void()>& work) {
        if (engine::Guard(typeid(*this), work)) showSuccess(action);
        else asking->Refuse();
    }

    void setActive(bool isActive, const ButtonRef& asking) {
        const auto version = versionFromInput(asking);
        if (!version) return;
        _outcome = (isActive ? "Switched on " : "Switched off ") + version->ToString();
        _backend->SetActive(version->ToString(), isActive, {this, &PushQuillopConfig::onDone},
                            {this, &PushQuillopConfig::showFailure});
    }

    void onGot(const std::string& text) {
        const Config config = Config::FromJson(text);
        const std::string version = config.configVersion.value().ToString();
        _encrypted->Save(config);
        showSuccess("Get " + version);
    }
    void onDone() { showSuccess(_outcome); }
    void showSuccess(const std::string& text) {
        engine::LogInfo("Result : " + text);
        show(text, green);
    }
    void showFailure(Failure failure) {
        const std::string name = failure == Failure::HTTPError ? "HTTPError" : "NetworkError";
        engine::LogWarning("Error : " + name);
        show(name, red);
    }
    void show(const std::string& text, engine::Colour colour) {
        resultText->SetText(text);
        background->Tint = colour;
    }

    std::string defaultVersion = "0.1.15";
    InputRef majorVersionText, minorVersionText, incrementVersionText;
    engine::Ref<engine::Label> resultText;
    engine::Ref<engine::Image> background;
    ButtonRef _getButton, _decryptButton, _encryptButton, _pushButton, _onButton, _offButton;

    QuillopBackend* _backend = nullptr;
    const ConfigLoader* _loader = nullptr;
    std::optional<FileRepository<Config>> _encrypted, _decrypted;
    std::string _outcome;  // text that is shown when the running request has succeeded
    DESCRIBE(PushQuillopConfig, (defaultVersion, majorVersionText, minorVersionText, incrementVersionText, resultText,
                                 background, _getButton, _decryptButton, _encryptButton, _pushButton, _onButton,
                                 _offButton, Get, Decrypt, Encrypt, Push, SwitchOn, SwitchOff))
};

// Uploads the played configuration to the older service, whose versions are single numbers.
class PushConfig : public engine::Component {
public:
    void Construct(const engine::Files& files, const ConfigLoader& loader) {
        _config.emplace(playedConfig(files));
        _loader = &loader;
    }

    void Push() {
        const auto version = NumberIn(versionText);
        if (!version) {
            engine::LogError("This service counts versions with one whole number.");
            _pushButton->Refuse();
            return;
        }
        const Config config = _config->Load();
        if (!_loader->IsPlayable(config)) return onFailure();
        backend->SetConfig(*version, config.ToJson(), {this, &PushConfig::onAnswer}, {this, &PushConfig::onFailure});
    }
    void GenerateDefault() { background->Tint = yellow; }

private:
    void onAnswer(const Pellwick::SetConfigResponse& answer) { background->Tint = answer.success ? green : red; }
    void onFailure() { background->Tint = red; }

    engine::Ref<Pellwick::Backend> backend;
    InputRef versionText;
    engine::Ref<engine::Image> background;
    engine::Ref<engine::Button> _pushButton;

    std::optional<FileRepository<Config>> _config;
    const ConfigLoader* _loader = nullptr;
    DESCRIBE(PushConfig, (backend, versionText, background, _pushButton, Push, GenerateDefault))
};
