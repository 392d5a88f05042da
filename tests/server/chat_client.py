"""Two standard socket.io clients in the chat at the given address, with the given user id and token.
Prints what each of them hears."""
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
        self.client.connect(sys.argv[1], auth={"token": sys.argv[3]}, transports=["websocket"], wait_timeout=20)

    def emit(self, event, record, *listeners):
        self.client.emit(event, json.dumps(record))
        for guest in listeners:
            guest.listen()

    def listen(self):
        event, data = self.heard.get(timeout=20)
        print(self.name, event, json.dumps(data, separators=(",", ":")))


def message(room, text, **changes):
    user = {"userID": sys.argv[2], "userName": "Ann", "imageURL": "", **changes}
    return {"user": user, "room": {"name": room}, "message": text, "timestamp": 1500.5, "#type": "Chat+ChatMessage"}


for credentials in (None, {"token": sys.argv[3][:-2]}):
    try:
        socketio.Client().connect(sys.argv[1], auth=credentials, transports=["websocket"], wait_timeout=1)
        print("a stranger got in")
    except socketio.exceptions.ConnectionError:
        pass

hall = sys.argv[2]  # the room of that player
ann, bob = Guest("ann"), Guest("bob")
ann.emit("join", {"name": hall, "#type": "Chat+ChatRoom"}, ann)
ann.emit("message", message(hall, "first"), ann)
bob.emit("join", {"name": hall}, ann, bob)
ann.emit("message", {"message": "from nobody"}, ann)
ann.emit("message", message(hall, "forged", userID="rival3"), ann)
ann.emit("message", message(hall, "broken", userName="Ann\nBob"), ann)
ann.emit("message", message(hall, "x" * 2000), ann)
ann.emit("message", message(hall, "second"), ann, bob)
bob.client.disconnect()
ann.listen()
ann.client.disconnect()
