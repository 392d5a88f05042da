/*
 * Records what a mixer asks for: started sounds are kept as a history, while voices and music hold
 * just their latest state.
 */
#pragma once
#include <filesystem>

#include "engine/sound/mixer.hpp"

// A speaker that plays nothing, and stores what it should play.
struct ListeningSpeaker : engine::Speaker {
    // The mixer takes over the speaker, so the reference is taken before the move and is valid
    // only while the mixer keeps it.
    static ListeningSpeaker& At(engine::Mixer& mixer) {
        auto speaker = std::make_unique<ListeningSpeaker>();
        ListeningSpeaker& connected = *speaker;
        mixer.Connect(std::move(speaker));
        return connected;
    }

    void Start(int voice, const std::string& file, float pitch, bool, const Level& level) override {
        // Folder and extension are dropped, so "sounds/coin.wav" is stored as "coin".
        Started.push_back(std::filesystem::path(file).stem());
        Pitches.push_back(pitch);
        Voices[voice] = level;
    }
    void Adjust(int voice, const Level& level) override { Voices[voice] = level; }
    void Stop(int voice) override { Voices.erase(voice); }

    void StartMusic(const std::string& file, double from) override {
        Piece = std::filesystem::path(file).stem();
        PieceFrom = from;
    }
    void AdjustMusic(float volume, bool isPaused) override {
        MusicVolume = volume;
        IsMusicPaused = isPaused;
    }
    // An empty Piece means that no music plays; the start, volume and pause keep their last
    // values.
    void StopMusic() override { Piece.clear(); }

    std::vector<std::string> Started;
    std::vector<float> Pitches;
    std::map<int, Level> Voices;  // the voices that were not stopped
    std::string Piece;
    double PieceFrom = 0;
    float MusicVolume = 0;
    bool IsMusicPaused = false;
};
