#include "special_adjusters.hpp"

#include "engine/core/log.hpp"
#include "particles.hpp"
#include "scroll_view.hpp"

namespace engine {

void OrientationStateComponentActivator::adjust(Orientation orientation) {
    const auto& all = _target->Components();
    const auto isMeant = [&](const std::unique_ptr<Component>& each) {
        const Component& component = *each;
        return ShortNameOf(typeid(component)) == _component;
    };
    const auto found = std::ranges::find_if(all, isMeant);
    if (found == all.end()) throw std::invalid_argument(_target->Name + " has no component " + _component);
    (*found)->SetEnabled(orientation == Orientation::Landscape ? _activeStateOnLandscape : _activeStateOnPortrait);
}

void DelayedAdjuster::OnFrame(float seconds) {
    for (Turn& turn : _due) turn.SecondsLeft -= seconds;
    while (!_due.empty() && _due.front().SecondsLeft <= 0) {
        const Orientation orientation = _due.front().To;
        _due.erase(_due.begin());
        adjustLater(orientation);
    }
}

static void hangInto(Node& node, Node& parent) {
    node.SetParent(parent);
    Placement place = node.Local();
    place.Scale = glm::vec3(1);
    node.Place(place);
    Rect& rect = Rect::In(node);
    rect.SetSizeDelta({0, 0});
    rect.SetAnchoredPosition({0, 0});
    rect.AskForLayout();
}

void OrientationStateDelayedTransformParentAdjuster::adjustLater(Orientation orientation) {
    hangInto(*_targetTransform,
             orientation == Orientation::Landscape ? *_landscapeParentTransform : *_portraitParentTransform);
}

void OrientationStateDelayedRectTransformDeltaSizeAdjuster::adjustLater(Orientation orientation) {
    Rect::In(*_rectTransform).SetSizeDelta(orientation == Orientation::Landscape ? _landscapeScale : _portraitScale);
}

void OrientationStateParticleSystemRestarter::adjust(Orientation orientation) {
    for (const Ref<ParticleSystem>& target : _targets) target->Stop();
    DelayedAdjuster::adjust(orientation);
}

void OrientationStateParticleSystemRestarter::adjustLater(Orientation) {
    for (const Ref<ParticleSystem>& target : _targets) target->Play();
}

void OrientationStateConstantChildrenDistributer::OnFrame(float) {
    std::vector<std::pair<int, Node*>> elements;
    for (const Node* container : {&*_origin, &*_portraitDestination, &*_landscapeDestination})
        for (const std::unique_ptr<Node>& child : container->Children()) {
            if (child->IsDestroyed()) continue;
            const IIndexedElement* const element = child->Get<IIndexedElement>();
            if (!element) throw std::invalid_argument("The child has to implement the interface IIndexedElement");
            elements.emplace_back(element->Index(), child.get());
        }
    std::ranges::stable_sort(elements, {}, &std::pair<int, Node*>::first);

    Node& destination = _currentOrientation == Orientation::Landscape ? *_landscapeDestination : *_portraitDestination;
    for (std::size_t place = 0; place < elements.size(); ++place) {
        Node& node = *elements[place].second;
        if (node.Parent() != &destination) hangInto(node, destination);
        if (node.Index() != place) node.SetIndex(place);
    }
}

void SetScrollBarValueOne::OnStart() {
    if (_bar->Direction != ScrollView::Directions::Vertical) _bar->SetHorizontalPosition(1);
    if (_bar->Direction != ScrollView::Directions::Horizontal) _bar->SetVerticalPosition(1);
}

}
