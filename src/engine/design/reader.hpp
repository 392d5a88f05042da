#pragma once
#include "design.hpp"

namespace engine {

// Makes things from design data. It goes on after a mistake, so that all mistakes can be reported together.
class Reader {
public:
    // If there is a place for the names in use, the reader notes them there.
    Reader(const Design& design, Assets& assets, NamesByKind* namesInUse = nullptr)
        : _design(design), _assets(assets), _namesInUse(namesInUse) {}

    std::unique_ptr<Node> MakeTree(const Value& name);
    Asset* GetAsset(const Value& name);

    // "#Name" is the nearest node of that name, or what fits among its components. Another text is the name of an
    // asset, and null is none.
    Object* Link(const Value& value, std::type_index wanted, bool (*fits)(Object*));
    Object* FindOwn(bool (*fits)(Object*)) const;  // looks on the node whose component is being filled
    // A method of a component on that node, as a Callback.
    std::any Operation(const std::string& link, const Value& name);

    // A text where something else is needed is the name of one of the "values" of the design data: a colour, a size.
    const Value* Resolve(const Value& value);

    void Mistake(const Value& value, const std::string& text) { _mistakes.push_back(value.Place + ": " + text); }
    // From now on a missing link is a mistake, except in these templates.
    void DemandLinks(std::set<std::string> exceptIn) { _mayLackLinks = std::move(exceptIn); }
    void MissLink(const Value& user, std::type_index owner, const std::string& link, std::type_index wanted);
    Names Mistakes() const;
    void ThrowMistakes() const;
    bool Expect(const Value& value, const std::string& kind, const std::string& name, const Names& known);
    const Design& Source() const { return _design; }
    void NoteUse(std::type_index kind, const std::string& name) {
        if (_namesInUse) (*_namesInUse)[kind].insert(name);
    }
    bool ExpectRecord(const Value& value);
    bool ExpectKnown(const Value& name, std::type_index kind);  // see AssetName
    bool ExpectTree(const Value& name, std::type_index atRoot, bool (*fits)(Object*));

private:
    using Blueprint = Design::Blueprint;
    using Data = std::shared_ptr<const Value>;
    Data entry(const Value& name);
    std::shared_ptr<const Blueprint> blueprintOf(const Value& name);
    void apply(const Data& data, Blueprint& node);
    void applyOwn(const Data& data, const Names& parameters, Blueprint& node);
    void applyPart(const std::string& type, const Data& fields, Blueprint& node);
    void change(Value& value, const Value& by);
    void build(const Blueprint& blueprint, Node& node);
    void fill(const Blueprint& blueprint, Node& node);
    Node* findNode(const std::string& link, const Value& user);
    void missNode(const Value& user, const std::string& name, const Blueprint& around);

    const Design& _design;
    Assets& _assets;
    NamesByKind* _namesInUse;
    std::vector<std::pair<const Blueprint*, Node*>> _path;  // leads to the node whose component is being filled
    Names _used;        // names of the templates that are being applied, the innermost last
    std::string _made;  // the scene, template or asset that is being made
    std::optional<std::set<std::string>> _mayLackLinks;
    Names _mistakes;
};

}
