#include "picture.hpp"

#include <algorithm>
#include <future>

#include "engine/net/http.hpp"

namespace engine {

using Decoding = std::shared_future<std::shared_ptr<const Sprite>>;

static bool isOver(const Decoding& decoding) {
    return decoding.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

struct Pictures::Decodings : std::vector<Decoding> {};

class Pictures::Request : public PictureRequest {
public:
    Request(Pictures& pictures, PendingAnswer download) : _pictures(pictures), _download(std::move(download)) {}
    Request(Pictures& pictures, std::string bytes) : _pictures(pictures) { decode(std::move(bytes)); }
    ~Request() override {
        if (_download) _pictures._http.Abort(_download);
    }

    bool IsDone() override {
        if (_download && _download->IsDone) {
            const PendingAnswer answer = std::exchange(_download, nullptr);
            if (answer->Result == HttpAnswer::Success) decode(answer->Body);
            else Problem = answer->Problem;
        }
        if (_decoding.valid() && isOver(_decoding)) {
            try {
                Result = std::exchange(_decoding, {}).get();
            } catch (const std::exception& error) {
                Problem = error.what();
            }
        }
        return !_download && !_decoding.valid();
    }

private:
    void decode(std::string bytes) {
        const auto work = [&decoder = _pictures._decoder](const std::string& file) {
            Pixels pixels = decoder.Decode(file);
            const glm::vec2 size(pixels.Width, pixels.Height);
            const float scale = LongestSide / std::max(size.x, size.y);
            return SpriteOf(scale < 1 ? Resized(pixels, glm::max(glm::round(size * scale), 1.f)) : std::move(pixels));
        };
        _decoding = std::async(std::launch::async, work, std::move(bytes));
        std::erase_if(*_pictures._decodings, isOver);
        _pictures._decodings->push_back(_decoding);
    }

    Pictures& _pictures;
    PendingAnswer _download;
    Decoding _decoding;
};

Pictures::Pictures(HttpClient& http, PictureDecoder& decoder)
    : _http(http), _decoder(decoder), _decodings(std::make_unique<Decodings>()) {}
Pictures::~Pictures() = default;

std::unique_ptr<PictureRequest> Pictures::Fetch(const std::string& address) {
    return std::make_unique<Request>(*this, _http.Send({.Address = address, .MaxBytes = MaxBytes}));
}

std::unique_ptr<PictureRequest> Pictures::Decode(std::string bytes) {
    return std::make_unique<Request>(*this, std::move(bytes));
}

bool Pictures::IsBusy() const { return !std::ranges::all_of(*_decodings, isOver); }

std::shared_ptr<const Sprite> Pictures::SpriteOf(Pixels pixels) {
    const auto sprite = std::make_shared<Sprite>();
    sprite->Size = {pixels.Width, pixels.Height};
    sprite->Picture = std::move(pixels);
    return sprite;
}

void Picture::Show(std::shared_ptr<const engine::Sprite> picture) {
    _request.reset();
    _picture = std::move(picture);
    Rect::In(Owner()).AskForLayout();
}

void Picture::await(std::unique_ptr<PictureRequest> request) {
    Clear();
    _request = std::move(request);
}

void Picture::OnFrame(float) {
    if (!_request || !_request->IsDone()) return;
    const std::unique_ptr<PictureRequest> done = std::move(_request);
    Show(done->Result);
    if (_picture) OnLoaded();
    else OnFailed(done->Problem);
}

// Without any picture nothing is painted, whereas an Image would paint a plain area.
void Picture::Paint(Painter& painter, glm::vec2 size) {
    if (shown()) Image::Paint(painter, size);
}

}
