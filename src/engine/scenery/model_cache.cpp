#include "model_cache.hpp"

#include "engine/core/describe.hpp"

#include <unistd.h>
#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <stdexcept>

namespace engine {

BOOST_DESCRIBE_STRUCT(BuiltModels, (), (Models, Palette))
BOOST_DESCRIBE_STRUCT(BuiltModels::NamedColour, (), (Name, Colour))
BOOST_DESCRIBE_STRUCT(Model, (), (Name, Looks, Chimneys, Bursts, Tint, CastsShadow))
BOOST_DESCRIBE_STRUCT(Model::Burst, (),
                      (Model, Tint, Count, IsDrawnIn, At, Start, Gap, Life, Out, Up, Forward, Fall, Drag, Spin,
                       FirstSize, LastSize, Opacity))
BOOST_DESCRIBE_STRUCT(ModelLook, (), (Parts, Clips, Foot, Height, Extent, IsFigure))
BOOST_DESCRIBE_STRUCT(ModelPart, (), (Name, Parent, At, Turn, Vertices, Indices, SeenFrom))
BOOST_DESCRIBE_STRUCT(ModelClip, (), (Name, Seconds, Hit, HitFrom, PlaysOnce, Tracks))
BOOST_DESCRIBE_STRUCT(ModelClip::Track, (), (Part, Channel, Keys))

namespace {

template <class T>
concept Plain = std::is_trivially_copyable_v<T>;

// Reads or writes a cache file. The same calls do both, so that the two cannot differ.
class Archive {
public:
    Archive() = default;
    explicit Archive(std::vector<char> bytes) : _bytes(std::move(bytes)), _isReading(true) {}

    template <Plain T> void Pass(T& value) { passBytes(&value, sizeof value); }
    template <class T> void Pass(T& record) {
        boost::mp11::mp_for_each<boost::describe::describe_members<T, boost::describe::mod_public>>(
            [&](auto member) { Pass(record.*member.pointer); });
    }
    void Pass(std::string& text) { passList(text); }
    template <class T> void Pass(std::vector<T>& list) { passList(list); }

    const std::vector<char>& Bytes() const { return _bytes; }
    bool IsAtEnd() const { return _at == _bytes.size(); }

private:
    template <class List> void passList(List& list) {
        using Item = typename List::value_type;
        auto size = std::uint32_t(list.size());
        Pass(size);
        // Each item has at least one byte. This limits the memory that a damaged size takes.
        if (_isReading) list.resize(std::min<std::size_t>(size, _bytes.size() - _at));
        if constexpr (Plain<Item>) passBytes(list.data(), size * sizeof(Item));
        else
            for (Item& item : list) Pass(item);
    }
    void passBytes(void* data, std::size_t size) {
        if (!_isReading) {
            const char* bytes = static_cast<const char*>(data);
            _bytes.insert(_bytes.end(), bytes, bytes + size);
            return;
        }
        if (size > _bytes.size() - _at) throw std::out_of_range("the model cache is cut short");
        std::copy_n(_bytes.begin() + _at, size, static_cast<char*>(data));
        _at += size;
    }

    std::vector<char> _bytes;
    bool _isReading = false;
    std::size_t _at = 0;
};

}

void WriteModelCache(const std::string& file, std::uint64_t stamp, BuiltModels& models) {
    Archive archive;
    archive.Pass(stamp);
    archive.Pass(models);
    // The file gets its name when it is complete, so that nobody reads half a file.
    const std::string draft = file + "." + std::to_string(getpid());
    std::ofstream(draft, std::ios::binary).write(archive.Bytes().data(), archive.Bytes().size());
    std::filesystem::rename(draft, file);
}

std::optional<BuiltModels> ReadModelCache(const std::string& file, std::uint64_t stamp) {
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    if (!stream) return {};
    std::vector<char> bytes(stream.tellg());
    stream.seekg(0).read(bytes.data(), bytes.size());
    Archive archive(std::move(bytes));
    try {
        std::uint64_t written = 0;
        archive.Pass(written);
        BuiltModels models;
        if (written == stamp) archive.Pass(models);
        if (written == stamp && archive.IsAtEnd()) return models;
    } catch (const std::out_of_range&) {}
    return {};
}

bool AreSame(Model& one, Model& other) {
    Archive first, second;
    first.Pass(one);
    second.Pass(other);
    return first.Bytes() == second.Bytes();
}

}
