#include "window.hpp"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
};

static void require(bool isFine, const std::string& what) {
    if (!isFine) throw std::runtime_error(what + ": " + SDL_GetError());
}

Window::Window(const std::string& title, glm::ivec2 size, Kind kind) : _handles(std::make_unique<Handles>()) {
    if (kind == Kind::InMemory) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    require(SDL_Init(SDL_INIT_VIDEO) == 0, "there is no display to show the game on");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    _handles->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    require(_handles->window, "no window can be opened");
    _handles->context = SDL_GL_CreateContext(_handles->window);
    require(_handles->context, "OpenGL ES 3.0 is missing");
}

Window::~Window() {
    if (_handles->context) SDL_GL_DeleteContext(_handles->context);
    if (_handles->window) SDL_DestroyWindow(_handles->window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

glm::ivec2 Window::Size() const {
    glm::ivec2 size;
    SDL_GL_GetDrawableSize(_handles->window, &size.x, &size.y);
    return size;
}

void Window::Show() { SDL_GL_SwapWindow(_handles->window); }

Pixels Window::Shot() const {
    const glm::ivec2 size = Size();
    Pixels shot{size.x, size.y, std::vector<std::uint8_t>(size.x * size.y * 4)};
    glReadPixels(0, 0, size.x, size.y, GL_RGBA, GL_UNSIGNED_BYTE, shot.Bytes.data());
    const std::size_t row = size.x * 4;
    for (int y = 0; y < size.y / 2; ++y)
        std::swap_ranges(&shot.Bytes[y * row], &shot.Bytes[y * row] + row, &shot.Bytes[(size.y - 1 - y) * row]);
    for (std::size_t i = 3; i < shot.Bytes.size(); i += 4) shot.Bytes[i] = 255;
    return shot;
}

void SavePng(const Pixels& picture, const std::string& file) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.Bytes.data()), picture.Width,
                                           picture.Height, 32, picture.Width * 4, SDL_PIXELFORMAT_RGBA32);
    const bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    require(isSaved, file + " cannot be written");
}

}
