#include "window.hpp"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <dlfcn.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <map>
#include <optional>
#include <stdexcept>

#include "engine/core/clipboard.hpp"
#include "engine/core/input.hpp"

namespace engine {

struct Window::Handles {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    std::vector<SDL_FingerID> fingers = {};  // by their numbers in the game, -1 where a number is free
    bool isOpen = false;                     // the window opens with its first picture, so that it is never black
    bool wasFull = false;
    bool wasMaximised = false;  // before it was full

    ~Handles() {
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    int NumberOf(SDL_FingerID finger);
    void AgreeOnFullScreen(Screen& screen);
};

static void require(bool isFine, const std::string& what) {
    if (!isFine) throw std::runtime_error(what + ": " + SDL_GetError());
}

// A wide desktop gets a window of 16 : 9 and three quarters of its height, an upright one that of a phone.
static glm::ivec2 chooseSize() {
    SDL_Rect desktop;
    const bool isWide = SDL_GetDisplayBounds(0, &desktop) == 0 && desktop.w > desktop.h;
    return isWide ? glm::ivec2(16, 9) * (desktop.h / 12) : glm::ivec2(540, 960);
}

// A smaller desktop gets a smaller window of the same shape.
static glm::ivec2 fitToDesktop(glm::ivec2 size) {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return size;
    const float scale = std::min({1.f, float(desktop.w) / size.x, float(desktop.h) / size.y});
    return glm::vec2(size) * scale;
}

static bool isDisplayLost = false;

void DisplayLost::ThrowAgain() {
    if (isDisplayLost) throw DisplayLost();
}

static int onXServerLost(void*) {
    isDisplayLost = true;
    throw DisplayLost();
}

// The X library ends the program on the spot when its server is gone, unless its handler does not return.
static void throwWhenXServerIsLost() {
    using Handler = int (*)(void*);
    void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    const auto setHandler =
        reinterpret_cast<Handler (*)(Handler)>(library ? dlsym(library, "XSetIOErrorHandler") : nullptr);
    if (setHandler) setHandler(onXServerLost);
}

Window::Window(const std::string& title, glm::ivec2 size, Kind kind) {
    const bool isVisible = kind == Kind::Visible;
    // X comes first: a minimised window does not tell the game so under Wayland, and may have no title bar there.
    // Without XDG_RUNTIME_DIR, Wayland would only print an error.
    const char* const drivers = std::getenv("XDG_RUNTIME_DIR") ? "x11,wayland,KMSDRM" : "x11";
    SDL_SetHint(SDL_HINT_VIDEODRIVER, isVisible ? drivers : "offscreen");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    _handles = std::make_unique<Handles>();
    const std::string_view driver = SDL_Init(SDL_INIT_VIDEO) == 0 ? SDL_GetCurrentVideoDriver() : "dummy";
    if (isVisible && (driver == "offscreen" || driver == "dummy"))
        throw std::runtime_error("there is no display to show the game on; it plays without one with --headless");

    if (isVisible) size = fitToDesktop(size == ChoosesSize ? chooseSize() : size);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    _handles->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                                        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN);
    require(_handles->window, "no window can be opened");
    SDL_SetWindowMinimumSize(_handles->window, std::min(size.x, 270), std::min(size.y, 360));
    _handles->context = SDL_GL_CreateContext(_handles->window);
    if (!_handles->context)
        throw std::runtime_error(std::string("OpenGL ES 3.0 is missing (") + SDL_GetError() +
                                 "). LIBGL_ALWAYS_SOFTWARE=1 ./play draws without the graphics card");
    SDL_GL_SetSwapInterval(isVisible);
    if (driver == "x11") throwWhenXServerIsLost();
}

Window::~Window() = default;

void Window::Resize(glm::ivec2 size) {
    if (SDL_GetCurrentVideoDriver() != std::string_view("offscreen")) {
        SDL_SetWindowSize(_handles->window, size.x, size.y);
        return;
    }
    // A window in memory cannot be resized, so the OpenGL context moves to a new one.
    SDL_Window* resized = SDL_CreateWindow("", 0, 0, size.x, size.y, SDL_WINDOW_OPENGL);
    require(resized && SDL_GL_MakeCurrent(resized, _handles->context) == 0, "the window cannot be resized");
    SDL_DestroyWindow(std::exchange(_handles->window, resized));
}

glm::ivec2 Window::Size() const {
    glm::ivec2 size;
    SDL_GL_GetDrawableSize(_handles->window, &size.x, &size.y);
    return size;
}

// Projectors and virtual screens tell sizes that cannot be true.
float Window::Dpi() const {
    constexpr float Least = 40, Most = 1000;
    float dpi = 0;
    const int display = SDL_GetWindowDisplayIndex(_handles->window);
    const bool isTold = SDL_GetDisplayDPI(display, &dpi, nullptr, nullptr) == 0 && dpi >= Least && dpi <= Most;
    return isTold ? dpi : 0;
}

static std::optional<Key> keyOf(SDL_Keycode code) {
    static const std::map<SDL_Keycode, Key> others = {{SDLK_ESCAPE, Key::Escape},
                                                      {SDLK_AC_BACK, Key::Escape},
                                                      {SDLK_RETURN, Key::Enter},
                                                      {SDLK_KP_ENTER, Key::Enter},
                                                      {SDLK_BACKSPACE, Key::Backspace},
                                                      {SDLK_DELETE, Key::Delete},
                                                      {SDLK_TAB, Key::Tab},
                                                      {SDLK_SPACE, Key::Space},
                                                      {SDLK_LEFT, Key::Left},
                                                      {SDLK_RIGHT, Key::Right},
                                                      {SDLK_UP, Key::Up},
                                                      {SDLK_DOWN, Key::Down},
                                                      {SDLK_HOME, Key::Home},
                                                      {SDLK_END, Key::End},
                                                      {SDLK_LSHIFT, Key::Shift},
                                                      {SDLK_RSHIFT, Key::Shift},
                                                      {SDLK_LCTRL, Key::Control},
                                                      {SDLK_RCTRL, Key::Control},
                                                      {SDLK_PLUS, Key::Plus},
                                                      {SDLK_KP_PLUS, Key::Plus},
                                                      {SDLK_EQUALS, Key::Plus},  // that key has both signs
                                                      {SDLK_MINUS, Key::Minus},
                                                      {SDLK_KP_MINUS, Key::Minus}};

    const auto within = [&](SDL_Keycode first, SDL_Keycode last, Key key) -> std::optional<Key> {
        if (code < first || code > last) return {};
        return Key(int(key) + code - first);
    };
    if (const auto letter = within(SDLK_a, SDLK_z, Key::A)) return letter;
    if (const auto digit = within(SDLK_0, SDLK_9, Key::Digit0)) return digit;
    if (const auto function = within(SDLK_F1, SDLK_F12, Key::F1)) return function;
    const auto found = others.find(code);
    return found == others.end() ? std::nullopt : std::optional(found->second);
}

static std::optional<MouseButton> buttonOf(int button) {
    switch (button) {
        case SDL_BUTTON_LEFT:
            return MouseButton::Left;
        case SDL_BUTTON_RIGHT:
            return MouseButton::Right;
        case SDL_BUTTON_MIDDLE:
            return MouseButton::Middle;
        default:
            return {};
    }
}

int Window::Handles::NumberOf(SDL_FingerID finger) {
    auto place = std::ranges::find(fingers, finger);
    if (place == fingers.end()) place = std::ranges::find(fingers, -1);
    if (place == fingers.end()) place = fingers.insert(place, finger);
    *place = finger;
    return place - fingers.begin();
}

void Window::Handles::AgreeOnFullScreen(Screen& screen) {
    if (screen.IsFull != wasFull) {
        if (screen.IsFull) wasMaximised = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
        SDL_SetWindowFullscreen(window, screen.IsFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
        if (!screen.IsFull && wasMaximised) SDL_MaximizeWindow(window);
    }
    screen.IsFull = wasFull = SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN;
}

bool Window::Report(Input& input, Application& application, Screen& screen) {
    const auto fromBelow = [&](float x, float y) { return glm::vec2(x, Size().y - 1 - y); };
    const auto reportFinger = [&](const SDL_TouchFingerEvent& touch, Touch::Stage stage) {
        const glm::vec2 pixels = glm::vec2(touch.x, touch.y) * glm::vec2(Size());
        const int number = _handles->NumberOf(touch.fingerId);
        input.MoveFinger(number, stage, fromBelow(pixels.x, pixels.y));
        if (stage == Touch::Stage::Ended) _handles->fingers[number] = -1;
    };

    bool hasNews = false;
    for (SDL_Event event; SDL_PollEvent(&event); hasNews = true) {
        switch (event.type) {
            case SDL_QUIT:
                application.Quit();
                break;
            case SDL_MOUSEMOTION:
                input.MoveMouse(fromBelow(event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                input.MoveMouse(fromBelow(event.button.x, event.button.y));
                if (const auto button = buttonOf(event.button.button))
                    input.SetButton(*button, event.type == SDL_MOUSEBUTTONDOWN);
                break;
            case SDL_MOUSEWHEEL:
                input.TurnWheel(event.wheel.preciseY);
                break;
            case SDL_FINGERDOWN:
                reportFinger(event.tfinger, Touch::Stage::Began);
                break;
            case SDL_FINGERMOTION:
                reportFinger(event.tfinger, Touch::Stage::Moved);
                break;
            case SDL_FINGERUP:
                reportFinger(event.tfinger, Touch::Stage::Ended);
                break;
            case SDL_KEYDOWN:
            case SDL_KEYUP:
                if (const auto key = keyOf(event.key.keysym.sym)) input.SetKey(*key, event.type == SDL_KEYDOWN);
                break;
            case SDL_TEXTINPUT:
                input.Type(event.text.text);
                break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) application.Focus(true);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) application.Focus(false);
                application.Pause(_handles->isOpen &&
                                  SDL_GetWindowFlags(_handles->window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
                break;
        }
    }
    _handles->AgreeOnFullScreen(screen);
    if (std::exchange(screen.Size, Size()) != Size()) screen.OnResized();
    return hasNews;
}

void Window::AllowSleep(bool isAllowed) { isAllowed ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver(); }

void Window::ShareWithDesktop(Clipboard& clipboard) {
    clipboard.WriteToDesktop = [](const std::string& text) { SDL_SetClipboardText(text.c_str()); };
    clipboard.ReadFromDesktop = [] {
        const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
        return std::string(text ? text.get() : "");
    };
}

void Window::Show() {
    if (!std::exchange(_handles->isOpen, true)) SDL_ShowWindow(_handles->window);
    SDL_GL_SwapWindow(_handles->window);
}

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

// It uses the picture's own memory.
static SDL_Surface* surfaceOf(const Pixels& picture) {
    return SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(picture.Bytes.data()), picture.Width,
                                              picture.Height, 32, picture.Width * 4, SDL_PIXELFORMAT_RGBA32);
}

void Window::SetIcon(const Pixels& icon) {
    SDL_Surface* surface = surfaceOf(icon);
    SDL_SetWindowIcon(_handles->window, surface);
    SDL_FreeSurface(surface);
}

void SavePng(const Pixels& picture, const std::string& file) {
    SDL_Surface* surface = surfaceOf(picture);
    const bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    require(isSaved, file + " cannot be written");
}

}
