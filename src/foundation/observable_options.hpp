#pragma once
#include <map>

#include "engine/core/describe.hpp"
#include "engine/core/node.hpp"
#include "observable.hpp"

// Observers by the name of an option, for options that are known only at run time; otherwise use an Observable member.
// An unknown name or a wrong call only writes a warning into the developer's log.
class ObservableContainer {
public:
    void AddObservableOption(const std::string& optionKey);
    void addObserver(const std::string& option, engine::Callback<> observer);
    void removeObserver(const std::string& option, const engine::Callback<>& observer);
    void notifyObservers(const std::string& option);

private:
    ObservableObject* find(const std::string& option);

    std::map<std::string, ObservableObject> _options;
};

// A component with such options.
class ObservableScenelet : public engine::Component {
public:
    void Construct() { initObserverOptions(); }

    void AddObservableOption(const std::string& optionKey) { _container.AddObservableOption(optionKey); }
    void AddObserver(const std::string& option, engine::Callback<> observer) {
        _container.addObserver(option, observer);
    }
    void RequestObserverRemoval(const std::string& option, const engine::Callback<>& observer) {
        _container.removeObserver(option, observer);
    }

protected:
    virtual void initObserverOptions() = 0;
    void notifyObservers(const std::string& option) { _container.notifyObservers(option); }

private:
    ObservableContainer _container;
    DESCRIBE(ObservableScenelet, ())
};
