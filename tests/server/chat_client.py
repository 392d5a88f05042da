"""Two standard socket.io clients in the chat at the given address. Prints what each of them hears."""
import json
import queue
import sys

import socketio


class Guest:
    def __init__(self, name):
        self.name = name
        self.heard = queue.Queue()
        self.client = socketio.Client(reconnection=False)
        for event in ("info", "message", "error"):
            self.client.on(event, lambda data, event=event: self.heard.put((event, data)))
        self.client.connect(sys.argv[1], transports=["websocket"], wait_timeout=20)

    def emit(self, event, record, *listeners):
        self.client.emit(event, json.dumps(record))
        for guest in listeners:
            guest.listen()

    def listen(self):
        event, data = self.heard.get(timeout=20)
        print(self.name, event, json.dumps(data, separators=(",", ":")))


def message(room, text):
    user = {"userID": "u1", "userName": "Ann", "imageURL": ""}
    return {"user": user, "room": {"name": room}, "message": text, "timestamp": 1500.5, "#type": "Chat+ChatMessage"}


ann, bob = Guest("ann"), Guest("bob")
ann.emit("join", {"name": "hall", "#type": "Chat+ChatRoom"}, ann)
ann.emit("message", message("hall", "first"), ann)
bob.emit("join", {"name": "hall"}, ann, bob)
ann.emit("message", {"message": "from nobody"}, ann)
ann.emit("message", message("hall", "second"), ann, bob)
bob.client.disconnect()
ann.listen()
ann.client.disconnect()
