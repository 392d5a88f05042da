/*
 * Checks how a picture is loaded from the web or from bytes, and what happens when that fails or
 * is overtaken. A local server answers with the number that stands in the address, a decoder makes
 * a picture of that width, and the callbacks write the width or the failure into the journal,
 * which outcome() reads once loading has ended.
 */
#include "engine/ui/picture.hpp"

#include <thread>

#include "http_server.hpp"
#include "interface_fixture.hpp"
#include "journal.hpp"

using namespace engine;

namespace {

// Reads files that contain only the width of the picture, as a number.
class WidthDecoder : public PictureDecoder {
    Pixels Decode(const std::string& bytes) override {
        // stoi throws when the text does not begin with a number, as for "broken", but ignores
        // what follows one.
        const int width = std::stoi(bytes);
        return {width, 2, std::vector<std::uint8_t>(width * 2 * 4)};
    }
};

class WebPictures : public InterfaceTest {
protected:
    WebPictures() {
        _world.Root().Context().Single<WidthDecoder, PictureDecoder>();
        Show(R"({ "name": "Portrait", "Picture": {} })");
        portrait().OnLoaded.Add([this] { _journal.Write(std::to_string(portrait().Shown()->Picture.Width)); });
        portrait().OnFailed.Add(
            [this](const std::string& problem) { _journal.Write(problem.empty() ? "" : "failed"); });
    }
    Picture& portrait() { return Get<Picture>("Portrait"); }
    // Passes must go on while waiting, and the number of tries keeps a load that never ends from
    // blocking the test.
    std::string outcome() {
        for (int tries = 0; tries < 10'000 && portrait().IsLoading(); ++tries, Pass())
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return _journal.Read();
    }

    Journal _journal;
    HttpServer _server{[](const HttpServer::Request& request) -> HttpServer::Answer {
        // This answer and the next would decode to a width of 7, so it must be the status or the
        // size that makes them fail.
        if (request.Target == "/missing") return {404, "7"};
        if (request.Target == "/heavy") return {200, "7" + std::string(Pictures::MaxBytes, ' ')};
        return {200, request.Target.substr(1)};
    }};
};

}

TEST_F(WebPictures, WhatCannotBeShownLeavesThePlaceholder) {
    const std::string server = _server.Address();
    // The file in the last case begins with a number too, so it fails for its address and not in
    // the decoder.
    const std::pair<std::string, std::string> cases[] = {
        {server + "/30", "30"},         {server + "/missing", "failed"}, {server + "/4000", "1440"},
        {server + "/broken", "failed"}, {server + "/heavy", "failed"},   {"file:///proc/self/stat", "failed"}};
    for (const auto& [address, told] : cases) {
        portrait().Load(address);
        EXPECT_EQ(outcome(), told) << address;
        EXPECT_EQ(!portrait().Shown(), told == "failed") << address;
    }
}

TEST_F(WebPictures, OnlyWhatWasAskedForLastArrives) {
    portrait().Load(_server.Address() + "/10");
    portrait().LoadFile("20");
    portrait().LoadFile("30");
    EXPECT_EQ(outcome(), "30");

    portrait().Load(_server.Address() + "/40");
    // Clearing drops the load under way without reporting a failure.
    portrait().Clear();
    EXPECT_EQ(outcome(), "");
    EXPECT_FALSE(portrait().Shown());
}
