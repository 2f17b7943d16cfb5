"""Writes, as CMake's commands, which sources the release build compiles together, unless the file says so already.

Files of one folder share a group unless two of them give different things the same private name: those would
meet in one compilation. What a file keeps to itself stands at the line's beginning in its unnamed namespaces.
"""
import os
import pathlib
import re
import sys

LARGEST = 60_000  # bytes in a group: more would keep one core busy while the others have ended

UNNAMED = re.compile(r"^namespace\n\{\n(.*?)\n\n\}$", re.M | re.S)
DECLARED = re.compile(r"^(?!namespace|template|return|using namespace|//|[{}\s#])[^\n({=;]*?(\w+)\s*(?:\[[^\]]*\])?(?:[({=;]|$)", re.M)
FILE_WIDE = re.compile(r"^(?:static .*?(\w+)\s*[({=;]|#define (\w+)|using (\w+) =|using ([\w:]+::(\w+));)", re.M)


def private_names(text):
    names = {}
    for part in UNNAMED.findall(text):
        for name in DECLARED.findall(part):
            names[name] = None  # nobody else may have it
    for static, macro, alias, target, used in FILE_WIDE.findall(text):
        if used:
            names.setdefault(used, target)  # others may mean the same by it
        else:
            names[static or macro or alias] = None
    return names


def agree(ours, theirs):
    return all(name not in theirs or (meaning and theirs[name] == meaning) for name, meaning in ours.items())


def groups_of(source):
    folders = {}
    for path in sorted(source.rglob("[!.]*.cpp")):
        folders.setdefault(path.parent, []).append(path)
    del folders[source]  # programs stand there, each of its own
    for folder, paths in folders.items():
        groups = []
        for path in paths:
            text = path.read_text(encoding="utf-8")
            names = private_names(text)
            for index, (size, taken) in enumerate(groups):
                if size + len(text) <= LARGEST and agree(names, taken):
                    break
            else:
                index = len(groups)
                groups.append((0, {}))
            size, taken = groups[index]
            groups[index] = (size + len(text), taken | names)
            name = folder.relative_to(source).as_posix().replace("/", "_")
            yield f'set_property(SOURCE "{path}" PROPERTY UNITY_GROUP {name}_{index})\n'


def main(source, target):
    groups = os.fsencode("".join(groups_of(source)))
    if not target.exists() or target.read_bytes() != groups:
        target.write_bytes(groups)

    # when to look again: a folder changes when a file comes or goes
    read = [str(path).replace(" ", "\\ ") for path in [target, *source.glob("**/"), *source.rglob("[!.]*.cpp")]]
    target.with_name(target.name + ".d").write_bytes(os.fsencode(f"{read[0]}: {' '.join(read[1:])}\n"))


main(*map(pathlib.Path, sys.argv[1:]))
