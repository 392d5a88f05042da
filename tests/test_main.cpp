// The main() of every test program. It shows what a test has logged only if the test fails. With TEST_LOG=1 everything
// is shown at once, as ctest needs it: that hides what has passed by itself, and may have to kill a test.
#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <iostream>
#include <mutex>

namespace {

class HeldLog : public std::streambuf, public testing::EmptyTestEventListener {
public:
    HeldLog() : _shown(std::clog.rdbuf(this)) {
        _current = this;
        for (const int fatal : {SIGABRT, SIGFPE, SIGILL, SIGINT, SIGSEGV, SIGTERM, SIGTRAP}) {
            struct sigaction present;
            sigaction(fatal, nullptr, &present);
            if (present.sa_handler == SIG_DFL) std::signal(fatal, &onEnd);  // a sanitizer has its own
        }
    }
    ~HeldLog() override {
        std::clog.rdbuf(_shown);
        show();  // a test that calls exit() does not end
    }

private:
    void OnTestEnd(const testing::TestInfo& test) override {
        const std::lock_guard lock(_mutex);
        if (test.result()->Failed()) show();
        _text.clear();
    }
    void show() const {
        if (write(STDERR_FILENO, _text.data(), _text.size()) < 0) return;
    }
    static void onEnd(int signal) {
        _current->show();
        std::signal(signal, SIG_DFL);
        std::raise(signal);
    }

    std::streamsize xsputn(const char* text, std::streamsize count) override {  // servers log on threads of their own
        const std::lock_guard lock(_mutex);
        _text.append(text, count);
        return count;
    }
    int_type overflow(int_type letter) override {
        const char text = traits_type::to_char_type(letter);
        xsputn(&text, 1);
        return letter;
    }

    static inline HeldLog* _current = nullptr;
    std::streambuf* const _shown;
    std::mutex _mutex;
    std::string _text;
};

}

int main(int count, char** arguments) {
    testing::InitGoogleMock(&count, arguments);
    if (!std::getenv("TEST_LOG")) testing::UnitTest::GetInstance()->listeners().Append(new HeldLog);
    return RUN_ALL_TESTS();
}
