#pragma once
#include <optional>
#include <vector>

namespace engine {

// How detailed the picture of the world is.
struct Quality {
    enum class Level { Normal, Light };  // light: coarser shadows and ground, no bloom, jagged while the camera moves

    Level Detail = Level::Normal;
    float Scale = 1;            // factor for the size of the world's picture; the interface always has the full size
    bool IsWithoutGpu = false;  // if true, the picture of all that stands still is kept while the camera rests
    bool IsForShots = false;    // for screenshots: no work is left for later frames

    bool IsLight() const { return Detail == Level::Light; }
    bool operator==(const Quality&) const = default;
};

// Finds the best quality that the device draws quickly enough, from the time that whole pictures take. It only ever
// steps down, so that the look does not flicker.
class QualityChooser {
public:
    struct Time {
        float OnClock, OnProcessors;  // milliseconds
        float Processors = 1;         // how many the device has
    };
    static constexpr std::size_t PicturesToJudge = 20;

    explicit QualityChooser(std::optional<Quality::Level> wish = {});  // with a wish, the quality never changes
    static QualityChooser ForShots(std::optional<Quality::Level> wish = {});
    QualityChooser AsInWindow() const { return QualityChooser(_quality.Detail); }  // of one for shots, with its detail

    const Quality& Chosen() const { return _quality; }
    // Whether Note needs the time of the next whole picture. Measuring stalls a GPU, so after the first ones it is
    // rare.
    bool WantsTime();
    void Note(Time time);

private:
    void judge(Time usual);

    Quality _quality;
    bool _isWished;
    bool _knowsDevice = false;
    int _pictures = 0;
    std::vector<Time> _times;
};

}
