#include "messaging_service.hpp"

void* MessagingService::find(std::string_view name, std::type_index signature, Use use) const {
    const auto found = _events.find(name);
    if (found == _events.end()) return nullptr;
    const Chain& chain = found->second;
    if (chain.Signature == signature) return chain.Event.get();

    const std::string key(name), current = engine::NameOf(chain.Signature), other = engine::NameOf(signature);
    if (use == Use::Add)
        throw ListenerException("Attempting to add listener with inconsistent signature for event type " + key +
                                ". Current listeners have type " + current + " and listener being added has type " +
                                other);
    if (use == Use::Remove)
        throw ListenerException("Attempting to remove listener with inconsistent signature for event type " + key +
                                ".Current listeners have type " + current + " and listener being removed has type " +
                                other);
    throw BroadcastException("Broadcasting message \"" + key +
                             "\" but listeners have a different signature than the broadcaster.");
}
