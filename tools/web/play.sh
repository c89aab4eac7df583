# Sourced by ./run --web: opens both towns for browsers, here and in the same network, until Ctrl+C.
source tools/web/page.sh
build_web

join_world "$folder" "${kind[@]}" --web
port=$(sed -E 's/.*:([0-9]+).*/\1/' <<<"$address")
join_world "$folder/dazmora" "${kind[@]}" --web --dazmora

say "To play on this computer, open http://localhost:$port/play/"
# Which of its addresses others see; nothing is sent there.
here=$(python3 -c '
import socket
line = socket.socket(socket.AF_INET, socket.SOCK_DGRAM)
line.connect(("192.0.2.1", 9))
print(line.getsockname()[0])' 2>/dev/null) || here=
if [ -n "$here" ]; then
    say "On phones, tablets and computers in the same network: http://$here:$port/play/"
    qrencode -t ANSIUTF8 "http://$here:$port/play/"
fi
say "Ctrl+C ends it, unless others still play in a window on this computer"
exec sleep infinity  # the locks go with it, and then the worlds
