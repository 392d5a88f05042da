#pragma once
#include "image.hpp"

namespace engine {

class HttpClient;

// A picture that is being decoded, or fetched from the web. Destroying the request cancels it.
//     const auto portrait = _pictures->Fetch(address);
//     while (!portrait->IsDone()) co_await NextFrame();
class PictureRequest {
public:
    virtual ~PictureRequest() = default;
    virtual bool IsDone() = 0;

    std::shared_ptr<const Sprite> Result;  // null if it has failed
    std::string Problem;
};

// Makes sprites of PNG and JPEG files while the game goes on. Large ones are scaled down to what a screen can show.
class Pictures {
public:
    static constexpr std::size_t MaxBytes = 8 << 20;
    static constexpr int LongestSide = 1440;

    Pictures(HttpClient& http, PictureDecoder& decoder);
    ~Pictures();

    std::unique_ptr<PictureRequest> Fetch(const std::string& address);  // https; on this machine also http
    std::unique_ptr<PictureRequest> Decode(std::string bytes);
    bool IsBusy() const;  // whether pictures are being decoded
    static std::shared_ptr<const Sprite> SpriteOf(Pixels pixels);

private:
    class Request;
    struct Decodings;

    HttpClient& _http;
    PictureDecoder& _decoder;
    std::unique_ptr<Decodings> _decodings;  // includes those whose requests are destroyed
};

// An image that is not in the design data. Its sprite is a placeholder, which is shown whenever there is no other
// picture. If several pictures are asked for, the last one counts.
class Picture : public Image {
public:
    void Construct(Pictures& pictures) { _pictures = &pictures; }

    Event<> OnLoaded;
    Event<std::string> OnFailed;  // the reason

    void Show(std::shared_ptr<const engine::Sprite> picture);  // null: the placeholder
    void Load(const std::string& address) { await(_pictures->Fetch(address)); }
    void LoadFile(std::string bytes) { await(_pictures->Decode(std::move(bytes))); }
    void Clear() { Show(nullptr); }
    const std::shared_ptr<const engine::Sprite>& Shown() const { return _picture; }
    bool IsLoading() const { return bool(_request); }

    void Paint(Painter& painter, glm::vec2 size) override;

private:
    const engine::Sprite* shown() const override { return _picture ? _picture.get() : Image::shown(); }
    void OnFrame(float) override;
    void await(std::unique_ptr<PictureRequest> request);

    Pictures* _pictures = nullptr;
    std::shared_ptr<const engine::Sprite> _picture;
    std::unique_ptr<PictureRequest> _request;
    DESCRIBE(Picture, (OnLoaded, OnFailed, Clear), Image)
};

}
