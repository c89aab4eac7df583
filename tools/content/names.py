#!/usr/bin/env python3
"""Writes the names of all textures as constants of the program, so that a misspelled one does not compile."""
import json
import pathlib

ROOT = pathlib.Path(__file__).resolve().parents[2]
MANIFESTS = ROOT / "content/i/assets/textures/png/qv/en/2160"
TABLES = {"TxShared": "shared", "TxBrackwell": "login/brackwell_migration"}


def tree(names, folder):
    """Folders as dictionaries, textures as their names."""
    root = {}
    for name in names:
        *path, last = name.removeprefix(folder + "/").split("/")
        at = root
        for part in path:
            at = at.setdefault(part, {})
        at[last] = name
    return root


def table(kind, name, node, extra=()):
    lines, groups = [], []
    for key, value in sorted(node.items()):
        if isinstance(value, dict):
            # Folders called alike hold different names.
            inner = "Gen" + key.capitalize()
            groups.append((inner, key.capitalize(), value))
        else:
            lines.append(f'static constexpr char {key}[] = "{value}";')
    inner = [table("struct", group, value) for group, _, value in groups]
    fields = [f"static constexpr {group} {field}{{}};" for group, field, _ in groups]
    return f"{kind} {name} {{\n" + "\n".join([*extra, *inner, *lines, *fields]) + "\n};\n"


def indented(text):
    """As clang-format leaves it."""
    lines, depth = [], 0
    for line in text.split("\n"):
        depth -= line.startswith("};")
        lines.append("    " * depth + line if line else line)
        depth += line.endswith("{")
    return "\n".join(lines)


def main():
    out = ["// Made by tools/content/names.py.", "#pragma once", "", "namespace zantalia {", ""]
    for name, folder in TABLES.items():
        manifest = json.loads((MANIFESTS / folder / "manifest.json").read_text())
        names = [t["name"] for t in manifest["textures"][0]["qv"][0]["en"]]
        extra = [f'static constexpr char manifest[] = "{folder}/manifest";', f'static constexpr char source[] = "{folder}";']
        if name == "TxShared":
            extra.append('static constexpr char shared_atlas[] = "shared/shared";')
        out.append(indented(table("struct", name, tree(names, folder), extra)))
    out.append("}  // namespace zantalia\n")
    (ROOT / "client/gpu/assets/TxShared.h").write_text("\n".join(out))


if __name__ == "__main__":
    main()
