"""Many small texts in one file, such as the levels of a game: each begins with a line "# name" (engine/store/texts.h)."""


def read(path):
    texts, name = {}, None
    for line in path.read_text().splitlines(keepends=True):
        if line.startswith("# "):
            name = line[2:].strip()
            texts[name] = ""
        else:
            texts[name] += line
    return texts


def write(path, texts):
    path.parent.mkdir(parents=True, exist_ok=True)
    path.write_text("".join(f"# {name}\n{text}" + "\n" * (not text.endswith("\n")) for name, text in texts.items()))
