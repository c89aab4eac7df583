# Sourced by ./run --web: opens both towns for browsers, here and in the same network, until Ctrl+C.
source tools/web/page.sh
build_web

join_world "$folder" "${kind[@]}" --web
port=${address##*:} port=${port%/}
join_world "$folder/dazmora" "${kind[@]}" --web --dazmora
sister=${address##*:} sister=${sister%/}

way=play/
[[ " $* " != *" --dazmora "* ]] || way+='?dazmora'
say "To play on this computer, open http://localhost:$port/$way"
here=$(tools/web/address 2>/dev/null) || here=
if [ -n "$here" ]; then
    say "On phones, tablets and computers in the same network: http://$here:$port/$way"
    qrencode -t ANSIUTF8 "http://$here:$port/$way" >&2
    if grep -qs '^ENABLED=yes' /etc/ufw/ufw.conf || systemctl -q is-active firewalld 2>/dev/null; then
        say "This computer has a firewall: it must let them in at the ports $port and $sister"
    fi
else
    say "This computer is in no network, so phones can't reach it"
fi
say "Ctrl+C ends it, unless others still play in a window on this computer"
exec sleep infinity  # the locks go with it, and then the worlds
