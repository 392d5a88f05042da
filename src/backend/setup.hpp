#pragma once

namespace engine {
class Container;
}

// Into the application's context, which a restart replaces. It needs an IRestartService there, and
// engine::GameServices further out.
void BindBackend(engine::Container& context);

// Into the context in which the kingdom is played: it saves from its beginning on, and once more at its end.
void BindSaving(engine::Container& context);
