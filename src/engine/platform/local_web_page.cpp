#include "local_web_page.hpp"

#include <sstream>

#include "device_info.hpp"
#include "engine/net/http.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/picture.hpp"
#include "html.hpp"

namespace engine {

static PageMessage pageMessageOf(const std::string& target) {
    const std::size_t mark = target.find('?');
    PageMessage message{target.substr(0, mark), {}};
    std::istringstream query(mark == target.npos ? "" : target.substr(mark + 1));
    for (std::string argument; std::getline(query, argument, '&');)
        if (const std::size_t sign = argument.find('='); sign != argument.npos)
            message.Arguments[argument.substr(0, sign)] = argument.substr(sign + 1);
    return message;
}

void LocalWebPage::Construct(HttpClient& http, const DeviceInfo& device) {
    _http = &http;
    _device = &device;
    _group->Alpha = 0;
}

void LocalWebPage::Load(const std::string& address) {
    abortLoading();
    for (const auto& block : _blocks->Children()) block->Destroy();
    _failure->SetActive(false);
    _rest->SetActive(false);
    _waiting->SetActive(true);
    _address = address;
    _loading = _http->Send({.Address = address, .MaxBytes = 1 << 20});
    OnLoadBegin(address);
}

void LocalWebPage::SetInsets(Edges insets) {
    _area->SetOffsets({insets.Left, insets.Bottom}, {-insets.Right, -insets.Top});
}

void LocalWebPage::EvaluateScript(const std::string& script) {
    _script->SetText(script.substr(0, 200));
    _foot->SetActive(true);
    OnScriptFinished("");
}

void LocalWebPage::OnFrame(float seconds) {
    if (_fadeSeconds) _group->Alpha = *_fadeSeconds > 0 ? std::min(_group->Alpha + seconds / *_fadeSeconds, 1.f) : 1;
    if (_loading && _loading->IsDone) showAnswer(*std::exchange(_loading, nullptr));
}

void LocalWebPage::abortLoading() {
    if (_loading && !_loading->IsDone) _http->Abort(_loading);
    _loading = nullptr;
}

void LocalWebPage::showAnswer(const HttpAnswer& answer) {
    const bool isAnswered = answer.Result == HttpAnswer::Success;
    const HtmlPage page = isAnswered ? HtmlPage::Parse(answer.Body) : HtmlPage();
    for (const HtmlBlock& block : page.Blocks) add(block);
    const bool isShown = !page.Blocks.empty();
    _waiting->SetActive(false);
    _failure->SetActive(!isShown);
    _rest->SetActive(isShown && page.IsCut);
    _list->ScrollToTop();
    OnLoadComplete(isShown, isAnswered && !isShown ? "there is nothing to show" : answer.Problem);
}

void LocalWebPage::add(const HtmlBlock& block) {
    const Template<Node>* const templates[] = {&_title, &_heading, &_paragraph, &_link, &_picture};
    Node& node = templates[block.Kind]->Create(*_blocks);
    const std::string address = ResolveLink(_address, block.Address);
    if (block.Kind == HtmlBlock::Picture) return node.GetActive<Picture>()->Load(address);
    node.GetActive<Label>()->SetText(block.Text);
    if (block.Kind == HtmlBlock::Link) node.GetActive<Button>()->OnClick.Add([this, address] { follow(address); });
}

void LocalWebPage::follow(const std::string& link) {
    const std::string ownScheme = _scheme + "://";
    if (link.starts_with(ownScheme)) OnMessage(pageMessageOf(link.substr(ownScheme.size())));
    else if (OpensLinksOutside || !link.starts_with("http")) _device->Open(link);
    else Load(link);
}

void LocalWebPage::OpenInBrowser() { _device->Open(_address); }

}
