#include "module_manager.hpp"

#include <algorithm>

void ModuleManager::add(std::type_index type, IModule& module, std::shared_ptr<IModule> kept) {
    if (find(type))
        return engine::LogWarning("Module cannot be registered! There is a " + engine::NameOf(type) + " already.");
    remove(type);
    _modules.push_back({type, &module, std::move(kept)});
    module.OnRegister();
}

IModule* ModuleManager::find(std::type_index type) const {
    const auto found = std::ranges::find(_modules, type, &Entry::Type);
    return found == _modules.end() ? nullptr : found->Module.Get();
}

void ModuleManager::remove(std::type_index type) {
    if (IModule* module = find(type)) module->Dispose();
    std::erase_if(_modules, [&](const Entry& entry) { return entry.Type == type; });
}

void ModuleManager::warnOfSecond(std::type_index type) {
    engine::LogWarning("[Modules] - Module " + engine::NameOf(type) + " already registered!");
}

engine::Node& ModuleManager::modulesNode(engine::Node& root) {
    static constexpr auto name = "MODULES";
    engine::Node* const found = root.Find(name);
    return found && !found->IsDestroyed() ? *found : root.AddChild(name);
}

void ModuleManager::UnregisterAllModules() {
    while (!_modules.empty()) remove(_modules.back().Type);
}

void ModuleManager::OnFinishLoading() {
    for (const Entry& entry : std::vector(_modules))
        if (entry.Module) entry.Module->OnGameInitialized();
}
