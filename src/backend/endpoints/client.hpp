#pragma once
#include "backend/metajson.hpp"
#include "backend/request_handler.hpp"
#include "backend/wire_records.hpp"

// A group of the server's endpoints. A subclass writes each endpoint in one line, with the methods below.
class BackendClient {
public:
    explicit BackendClient(RequestHandler& requests) : _requests(requests) {}

protected:
    // Converts to the Request type that the endpoint returns, and so sends the call.
    struct Asking {
        RequestHandler& Requests;
        Call What;
        template <class T> operator Request<T>() && { return Requests.Execute<T>(std::move(What)); }
    };

    Asking ask(Call call) const { return {_requests, std::move(call)}; }
    Asking get(const std::string& path, std::initializer_list<Parameter> query = {}) const {
        return ask({RequestType::Get, Query(path, query)});
    }
    template <class Body> Asking send(RequestType type, const std::string& path, const Body& body) const {
        return ask({type, path, MetajsonImplementation::SerializeObject(body)});
    }
    Asking post(const std::string& path, const auto& body) const { return send(RequestType::Post, path, body); }
    Asking put(const std::string& path, const auto& body) const { return send(RequestType::Put, path, body); }

    RequestHandler& _requests;
};
