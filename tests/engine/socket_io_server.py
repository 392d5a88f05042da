"""A standard socket.io server on a free port, which it prints. Given a certificate and its key, it speaks TLS."""
import asyncio
import socket
import ssl
import sys

import socketio
from aiohttp import web

server = socketio.AsyncServer(async_mode="aiohttp", ping_interval=0.2, ping_timeout=1.8)
is_refusing = False


@server.event
async def connect(sid, environment):
    return not is_refusing


@server.event
async def echo(sid, value):
    await server.emit("echo", value, to=sid)


@server.event
async def do(sid, deed):
    global is_refusing
    transport = server.manager.eio_sid_from_sid(sid, "/")
    if deed == "send away":
        await server.disconnect(sid)
    elif deed == "babble":
        await server.eio.send(transport, '2["cut off')
        await server.emit("echo", "sound", to=sid)
    elif deed == "flood":
        await server.emit("echo", "x" * 2_000_000, to=sid)
    elif deed == "fall silent":
        server.eio.sockets[transport].send = lambda packet: asyncio.sleep(0)
    elif deed in ("hang up", "refuse"):
        is_refusing = deed == "refuse"
        await server.eio.disconnect(transport)


tls = None
if len(sys.argv) > 1:
    tls = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
    tls.load_cert_chain(*sys.argv[1:])
application = web.Application()
server.attach(application)
door = socket.create_server(("127.0.0.1", 0))
print(door.getsockname()[1], flush=True)
web.run_app(application, sock=door, ssl_context=tls, print=None)
