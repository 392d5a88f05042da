#pragma once
#include "backend/text_forms.hpp"
#include "engine/ui/label.hpp"
#include "fields.hpp"

// Base of panels that send a request with the values of their fields. The answer is logged, and shown on the panel.
class BackendTester : public engine::Component {
protected:
    template <class T> void ask(const Request<T>& request) {
        request.Then({this, &BackendTester::onAnswer<T>}, {this, &BackendTester::onError});
    }
    void tell(const std::string& text) {
        constexpr std::size_t MostShown = 1200;
        const std::string line = engine::WithoutSecrets(text);
        engine::LogInfo(line);
        show(line.size() > MostShown ? line.substr(0, MostShown) + " ..." : line);
    }
    void show(const std::string& text) { _answer->SetText(text); }  // not logged, so it may have a PIN
    void onError(const RequestError& error) {
        tell(error.message);
        if (!error.body.empty()) show(error.message + '\n' + error.body);  // the server's reason
    }

    static int value(const InputRef& field) { return NumberIn(field).value_or(0); }
    static const std::string& text(const InputRef& field) { return field->Text(); }
    static double now() { return engine::DateTime::UtcNow().ToUnixMilliseconds(); }

private:
    template <class T> void onAnswer(const T& answer) {
        tell(ToText(answer));
        if constexpr (std::same_as<T, BaseResponse>) show("Done");
    }

    engine::Ref<engine::Label> _answer;
    DESCRIBE(BackendTester, (_answer))
};
