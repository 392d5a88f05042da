#pragma once
#include <map>
#include <stdexcept>
#include <vector>

template <class T> struct GraphNode {
    T Payload;
    std::vector<const GraphNode*> Neighbors = {};  // nodes that must come before this one
};

// Sorts nodes so that each comes after its neighbours. The neighbours must be among the nodes.
class TopologicalSort {
public:
    enum class Cycles { AreErrors, AreBroken };  // AreBroken ignores the edge that closes a cycle
    explicit TopologicalSort(Cycles cycles) : _cycles(cycles) {}

    template <class T> using Nodes = std::vector<const GraphNode<T>*>;

    template <class T> Nodes<T> Sort(const Nodes<T>& allNodes) const {
        enum NodeState { ALIVE, DEAD, UNDEAD };  // not visited yet; done; its neighbours are being visited
        std::map<const GraphNode<T>*, NodeState> states;
        for (const auto* node : allNodes) states[node] = ALIVE;

        Nodes<T> sorted;
        const auto visit = [&](const auto& self, const GraphNode<T>* node) -> void {
            NodeState& state = states.at(node);
            if (state == UNDEAD && _cycles == Cycles::AreErrors)
                throw std::invalid_argument("Illegal Cyclic dependency in topological sort.");
            if (state != ALIVE) return;
            state = UNDEAD;
            for (const auto* neighbor : node->Neighbors) self(self, neighbor);
            state = DEAD;
            sorted.push_back(node);
        };
        for (const auto* node : allNodes) visit(visit, node);
        return sorted;
    }

private:
    Cycles _cycles;
};
