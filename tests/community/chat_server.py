"""A standard socket.io server on a free port. It prints the port, and then every token and argument that it gets."""
import socket

import socketio
from aiohttp import web

server = socketio.AsyncServer(async_mode="aiohttp")


@server.event
async def connect(sid, environment, credentials):
    print(credentials["token"], flush=True)
    return credentials["token"] != "first-token"


@server.event
async def join(sid, room):
    print(repr(room), flush=True)
    await server.emit("info", {"userCount": 3}, to=sid)


@server.event
async def message(sid, record):
    print(repr(record), flush=True)
    for push in (None, 7, record, {}, {"user": None, "message": "0"}, {"user": "Bob", "message": "0"},
                 {"user": {"userID": "bob"}, "message": "1", "timestamp": 1.5, "#type": "Chat+ChatMessage"},
                 {"user": {"userID": "cid"}, "room": {"name": "sfl"}, "message": "2"}):
        await server.emit("message", push, to=sid)


application = web.Application()
server.attach(application)
listener = socket.create_server(("127.0.0.1", 0))
print(listener.getsockname()[1], flush=True)
web.run_app(application, sock=listener, print=None)
