#include "clip_player.hpp"

#include "engine/core/names.hpp"
#include "engine/design/design.hpp"

#include <cmath>
#include <glm/common.hpp>

namespace engine {

static Node* nodeOf(const std::string& name, Node& root) { return name.empty() ? &root : root.Find(name); }

Puppet::Joint& Puppet::Find(const Clip::Track& track) {
    const std::pair name(track.Node, track.Property);
    if (const auto found = _joints.find(name); found != _joints.end()) return found->second;
    Node* node = nodeOf(track.Node, _root);
    const auto handle = node ? _design.Animated.Find(track.Property, *node) : std::nullopt;
    if (!handle) throw std::logic_error(_root.Name + " lacks what a clip moves: " + track.Node + "." + track.Property);
    return _joints[name] = {*handle, handle->Get()};
}

void Puppet::Relax() {
    for (auto& [name, joint] : _joints) joint.Pull = joint.Pull.value_or(joint.Rest);
}

void Puppet::Move() {
    for (auto& [name, joint] : _joints)
        if (const auto pull = std::exchange(joint.Pull, {})) joint.Handle.Set(*pull);
    for (const Clip::Call* call : std::exchange(_calls, {}))
        if (Node* node = nodeOf(call->Node, _root)) make(*call, *node);
}

void Puppet::make(const Clip::Call& call, const Node& node) const {
    Names known;
    const std::any operation = _design.Operation(node, call.Operation, known);
    if (const auto* plain = std::any_cast<Callback<>>(&operation)) (*plain)();
    else if (const auto* withText = std::any_cast<Callback<std::string>>(&operation)) (*withText)(call.Text);
    else LogError(node.Name + " lacks what a clip calls: " + call.Operation);
}

void ClipPlayer::Begin(const Clip* clip, From from) {
    _clip = clip;
    _seconds = 0;
    _tracks.clear();
    if (!clip) return;
    for (const Clip::Track& track : clip->Tracks) {
        Puppet::Joint& joint = _puppet.Find(track);
        const auto& keys = track.Amounts.Keys;
        const bool skipsFirst = from == From::WhereItIs && keys.size() > 1 && keys[0].At == 0;
        _tracks.push_back({&track, &joint, joint.Pull ? *joint.Pull : joint.Handle.Get(), skipsFirst});
    }
    show();
    callBetween(-1, 0);
}

void ClipPlayer::Advance(float seconds) {
    const double before = std::exchange(_seconds, _seconds + seconds);
    if (!_clip || seconds == 0) return;
    if (_clip->Loops || before < _clip->Length()) show();  // a clip that is over keeps its last values
    callBetween(before, _seconds);
}

void ClipPlayer::Seek(float seconds) {
    _seconds = seconds;
    if (_clip) show();
}

float ClipPlayer::Rounds() const {
    const float length = _clip ? _clip->Length() : 0;
    return length > 0 ? float(_seconds / length) : 1;
}

void ClipPlayer::show() {
    if (Weight <= 0) return;
    const float length = _clip->Length();
    const float at = _clip->Loops && length > 0 ? float(std::fmod(_seconds, length)) : float(_seconds);
    for (const auto& [track, joint, start, firstKey] : _tracks) {
        const auto& first = track->Amounts.Keys[firstKey];
        const Properties::Amount amount =
            at < first.At ? glm::mix(start, first.Value, Eased(first.By, at / first.At)) : track->Amounts(at);
        joint->Pull = glm::mix(joint->Pull.value_or(joint->Rest), amount, Weight);
    }
}

void ClipPlayer::callBetween(double after, double until) {
    const double length = _clip->Loops ? _clip->Length() : 0;
    double round = length > 0 ? length * std::floor(std::max(after, 0.) / length) : 0;
    do {
        for (const Clip::Call& call : _clip->Calls)
            if (Weight > 0 && call.At + round > after && call.At + round <= until) _puppet.Call(call);
        round += length;
    } while (length > 0 && round <= until);
}

}
