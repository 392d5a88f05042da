#include "observable_options.hpp"

#include "dev_debug.hpp"

void ObservableContainer::AddObservableOption(const std::string& optionKey) {
    if (!_options.try_emplace(optionKey).second)
        DevDebug::Log("ObservableModel already has observable option: {0}", optionKey);
}

void ObservableContainer::addObserver(const std::string& option, engine::Callback<> observer) {
    if (ObservableObject* observers = find(option)) observers->addObserver(std::move(observer));
}

void ObservableContainer::removeObserver(const std::string& option, const engine::Callback<>& observer) {
    if (ObservableObject* observers = find(option)) observers->removeObserver(observer);
}

void ObservableContainer::notifyObservers(const std::string& option) {
    if (ObservableObject* observers = find(option)) observers->notifyObservers();
}

ObservableObject* ObservableContainer::find(const std::string& option) {
    if (_options.contains(option)) return &_options.at(option);
    DevDebug::Log("'{0}' is no observer option!", option);
    return nullptr;
}
