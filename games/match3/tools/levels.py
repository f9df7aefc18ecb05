#!/usr/bin/env python3
"""Turns levels.txt into the levels of the game, and checks them.

  levels.py                  check all levels, write ../content/levels.texts
  levels.py --apply FILE     take stars and wins from what match3_levels has printed into levels.txt
  levels.py --show 17        print one level as a table

How a level is written stands at the top of levels.txt.
"""
import json
import random
import sys
from pathlib import Path

HERE = Path(__file__).resolve().parent
sys.path.append(str(HERE.parents[2] / 'tools'))
import texts  # noqa: E402

SOURCE, BUILT = HERE / 'levels.txt', HERE.parent / 'content' / 'levels.texts'

# --- names; the order gives the numbers of the tile set, the same for every file ---
COLOURS = ['blue', 'green', 'orange', 'purple', 'red', 'yellow']
LETTERS = 'bgopry'
SHAPES = ['hexagons', 'diamonds', 'flowers', 'squares', 'circles', 'triangles']      # what the player sees
FRUIT = ['cherries', 'strawberries', 'lemons', 'pears', 'apples', 'bananas', 'carrots', 'mushrooms', 'acorns', 'grapes', 'eggs',
         'bottles', 'jars', 'cheeses', 'cups', 'cupcakes', 'lollies', 'doughnuts', 'loaves', 'melons']
ONE = ['cherry', 'strawberry', 'lemon', 'pear', 'apple', 'banana', 'carrot', 'mushroom', 'acorn', 'bunch of grapes', 'egg',
       'bottle', 'jar', 'cheese', 'cup', 'cupcake', 'lolly', 'doughnut', 'loaf', 'melon']
GOALS = {'marshmallows': 3, 'waffles': 4, 'stripes': 6, 'bombs': 7, 'crosses': 8, 'cages': 9, 'rainbows': 10, 'gingerbread': 11,
         'chocolate': 12, 'rocks': 13}                                              # TARGET_TYPE; shapes are 2, fruit 5
TILES = ['none_tile', 'pass_through_tile', 'light_tile', 'dark_tile']
ITEMS = (['random_item', 'rainbow'] + [c + k for c in COLOURS for k in ('', '_column_breaker', '_row_breaker', '_bomb_breaker')]
         + ['marshmallow', 'generic_gingerbread'] + [c + '_gingerbread' for c in COLOURS] + [f'chocolate_{n}' for n in range(1, 7)]
         + ['generic_rock_candy'] + [c + '_rock_candy' for c in COLOURS] + [c + '_x_breaker' for c in COLOURS]
         + [f'collectible_{n}' for n in range(1, 21)])                              # position + 1 is the ITEM_TYPE
NAMES = TILES + ['waffle_1', 'waffle_2', 'waffle_3', 'cage_1'] + ITEMS
NUMBER = {name: i + 1 for i, name in enumerate(NAMES)}                              # 0 means nothing

PIECES = {'+': 'random_item', '*': 'rainbow', 'M': 'marshmallow', '&': 'generic_gingerbread', '%': 'generic_rock_candy'}
PIECES.update(zip(LETTERS, COLOURS))
PIECES.update((c.upper(), n + '_rock_candy') for c, n in zip(LETTERS, COLOURS))
PIECES.update((str(n), f'chocolate_{n}') for n in range(1, 7))
STEP = {'up': (-1, 0), 'down': (1, 0), 'left': (0, -1), 'right': (0, 1)}


class Level:
    """One level as written in levels.txt; cells are numbered row by row from the top left."""

    def __init__(self, number, title):
        self.number, self.title = number, title
        self.idea = self.text = ''
        self.goals = []                     # (TARGET_TYPE, amount, colour)
        self.weights = [-1] * 6             # -1: not a colour of the level, 0: never drawn
        self.moves, self.stars = 20, [1000, 2000, 3000]
        self.exits, self.exit_cells, self.spawn, self.fruit_max, self.more = [], [], [], 0, 0
        self.ginger, self.ginger_max, self.ginger_columns = [0] * 6, 0, []
        self.keys, self.swaps, self.rows = {}, [], []

    def fail(self, why):
        raise ValueError(f'level {self.number} "{self.title}": {why}')

    def read(self, word, rest):
        """One line of settings."""
        values = rest.replace(',', ' ').split()
        if word == 'idea': self.idea = rest
        elif word == 'text': self.text = rest
        elif word == 'goal':
            for part in rest.split(','):
                amount, name = part.split()
                amount = 0 if amount == 'all' else int(amount)
                if name in SHAPES: goal = (2, amount, SHAPES.index(name) + 1)
                elif name in FRUIT: goal = (5, amount, FRUIT.index(name) + 1)
                elif name in GOALS: goal = (GOALS[name], amount, 0)
                else: self.fail(f'unknown goal {name}')
                self.goals.append(goal)
        elif word == 'colours':
            for value in values:
                self.weights[LETTERS.index(value[0])] = int(value[2:] or 10)
        elif word == 'moves':
            self.moves, self.stars = int(values[0]), [int(v) for v in values[2:5]]
        elif word == 'exits': self.exits = [int(v) for v in values]
        elif word == 'exit-cells': self.exit_cells = [tuple(map(int, v.split('.'))) for v in values]
        elif word == 'fruit':               # fruit 2 from 3 4 5
            self.fruit_max, self.spawn = int(values[0]), [int(v) for v in values[2:]]
        elif word == 'more': self.more = int(values[0])
        elif word == 'gingerbread':         # gingerbread 2 bgr from 1 3 5
            self.ginger_max, self.ginger_columns = int(values[0]), [int(v) for v in values[3:]]
            self.ginger = [10 if c in values[1] else 0 for c in LETTERS]
        elif word == 'key':
            self.keys.update(v.split('=') for v in values)
        elif word == 'swap':                # swap 0.5 down: the tutorial accepts this swap only
            self.swaps.append((tuple(map(int, values[0].split('.'))), STEP[values[1]]))
        else: self.fail(f'unknown line "{word}"')

    def finish(self):
        """Splits the rows of the board into its layers."""
        blocks = [row.split() for row in self.rows]
        if not blocks: self.fail('no board')
        self.height, self.width = len(blocks), len(blocks[0][0])
        empty = '.' * self.width
        for i, row in enumerate(blocks):
            row += [empty] * (3 - len(row))
            if [len(b) for b in row] != [self.width] * 3: self.fail(f'row {i} has another length')
        names = dict(PIECES, **self.keys)
        fruit = [g[2] for g in self.goals if g[0] == 5]
        names.update(zip('cdef', (f'collectible_{n}' for n in fruit)))
        self.tile, self.item, self.waffle, self.cage = [], [], [], []
        for i, (pieces, waffles, cages) in enumerate(blocks):
            for j, (piece, waffle, cage) in enumerate(zip(pieces, waffles, cages)):
                floor = {'.': 0, ':': 1}.get(piece, 2 + (i + j) % 2)
                if floor > 1 and names.get(piece) not in ITEMS: self.fail(f'unknown piece {piece}')
                self.tile.append(floor)
                self.item.append(ITEMS.index(names[piece]) + 1 if floor > 1 else 0)
                self.waffle.append(int(waffle) if waffle != '.' else 0)
                self.cage.append(int(cage == '#'))
        there = self.there()
        self.goals = [(kind, amount or there.get(kind, 0), colour) for kind, amount, colour in self.goals]     # "all"
        self.exit_cells = [i * self.width + j for i, j in self.exit_cells]
        self.swaps = [(i * self.width + j, (i + a) * self.width + j + b) for (i, j), (a, b) in self.swaps]
        self.text = self.text or self.sentence()

    def sentence(self):
        """The goals as the player reads them."""
        parts = {}
        for kind, amount, colour in self.goals:
            if kind == 2: parts.setdefault('Collect', []).append(f'{amount} {SHAPES[colour - 1]}')
            elif kind == 5: parts.setdefault('Bring down', []).append(f'{amount} {FRUIT[colour - 1]}' if amount > 1 else f'the {ONE[colour - 1]}')
            else:
                verb, thing = {3: ('Pop', 'marshmallows'), 4: ('Clear', 'waffle layers'), 6: ('Fire', 'stripes'), 7: ('Fire', 'bombs'),
                               8: ('Fire', 'crosses'), 9: ('Open', 'cages'), 10: ('Fire', 'rainbows'), 11: ('Catch', 'gingerbread men'),
                               12: ('Break', 'layers of chocolate'), 13: ('Crack', 'rock candies')}[kind]
                parts.setdefault(verb, []).append(f'{amount} {thing if amount > 1 else thing[:-1]}')
        if len(parts) > 2:                  # the long form would not fit the popup
            short = {'layers of chocolate': 'chocolates', 'waffle layers': 'waffles', 'rock candies': 'candies'}
            things = [t for list_ in parts.values() for t in list_]
            for long, word in short.items(): things = [t.replace(long, word) for t in things]
            parts = {'Clear': things} if 'Bring down' not in parts else {'Get': things}
        lines = [verb + ' ' + (', '.join(things[:-1]) + ' and ' if things[1:] else '') + things[-1] for verb, things in parts.items()]
        return '. '.join(lines) + '.'

    # --- the file ---
    def document(self):
        flags = lambda weights: ','.join(str(int(w >= 0)) for w in weights)
        listed = lambda values: ','.join(map(str, values))
        properties = {
            'cookies': flags(self.weights), 'cookies_weight': listed(max(w, 0) for w in self.weights),
            'moves': str(self.moves), 'cake': str((self.number - 1) // 10 % 6 + 1), 'target_text': self.text,
            **{f'score_{k + 1}_star': str(s) for k, s in enumerate(self.stars)}}
        for k in range(4):
            kind, amount, colour = self.goals[k] if k < len(self.goals) else (0, 0, 0)
            properties[f'target_{k + 1}'] = listed((kind, amount, colour) if colour else (kind, amount))
        if self.ginger_max:
            properties.update(gingerbread=listed(int(w > 0) for w in self.ginger), gingerbread_weight=listed(self.ginger),
                              gingerbread_max_on_board=str(self.ginger_max), gingerbread_generate_marker=listed(self.ginger_columns))
        for key, values in (('collectible_collect_marker', self.exits), ('collectible_collect_node_marker', self.exit_cells),
                            ('collectible_generate_marker', self.spawn)):
            if values: properties[key] = listed(values)
        if self.fruit_max: properties['collectible_max_on_board'] = str(self.fruit_max)
        if self.more: properties['marshmallow_more_than_target'] = str(self.more)
        layers = {'tile_layer': [NUMBER[TILES[t]] for t in self.tile], 'waffle_layer': [w and NUMBER[f'waffle_{w}'] for w in self.waffle],
                  'item_layer': [i and NUMBER[ITEMS[i - 1]] for i in self.item], 'cage_layer': [c and NUMBER['cage_1'] for c in self.cage]}
        return {'width': self.width, 'height': self.height, 'properties': properties,
                'layers': [{'name': name, 'width': self.width, 'height': self.height, 'data': data} for name, data in layers.items()],
                'tilesets': [{'firstgid': 1, 'name': 'match3', 'tiles': {str(i): {'image': name + '.png'} for i, name in enumerate(NAMES)}}]}

    # --- checks ---
    def named(self, cell): return ITEMS[self.item[cell] - 1] if self.item[cell] else ''

    def there(self):
        """How much the board holds of what never comes again."""
        names = [self.named(c) for c in range(len(self.item))]
        return {4: sum(self.waffle), 9: sum(self.cage), 13: sum('rock_candy' in n for n in names),
                12: sum(int(n[-1]) for n in names if 'chocolate' in n)}

    def check(self):
        cells = range(self.width * self.height)
        drawable = [c for c in range(6) if self.weights[c] > 0]
        if not 7 <= self.width <= 9 or not 6 <= self.height <= 9: self.fail(f'{self.width} x {self.height} cells')
        if len(drawable) < 3: self.fail('fewer than 3 colours that are drawn')
        if not 0 < self.stars[0] < self.stars[1] < self.stars[2]: self.fail('stars do not rise')
        if not 5 <= self.moves <= 60: self.fail(f'{self.moves} moves')
        if not 1 <= len(self.goals) <= 4 or len({(g[0], g[2]) for g in self.goals}) < len(self.goals): self.fail('needs 1 to 4 different goals')
        if not self.idea: self.fail('no idea')
        for c in cells:
            if (self.waffle[c] or self.cage[c]) and self.tile[c] < 2: self.fail(f'waffle or cage on the hole {c}')
            if self.cage[c] and 'chocolate' in self.named(c): self.fail(f'cage over chocolate {c}')
        have = {3: 999, 6: 999, 7: 999, 8: 999, 10: 999, 11: 999 if self.ginger_max and self.ginger_columns and any(self.ginger) else 0,
                **self.there()}
        for kind, amount, colour in self.goals:
            if amount < 1: self.fail('a goal without an amount')
            if kind == 2 and colour - 1 not in drawable: self.fail(f'{SHAPES[colour - 1]} are never drawn')
            if kind == 5:
                if not self.exits and not self.exit_cells: self.fail('fruit without an exit')
                start = sum(self.named(c) == f'collectible_{colour}' for c in cells)
                if start < amount and not self.fruit_max: self.fail(f'only {start} {FRUIT[colour - 1]}')
                if start > amount: self.fail(f'{start} {FRUIT[colour - 1]}, {amount} wanted')
            elif kind != 2 and amount > have[kind]: self.fail(f'{amount} wanted, {have[kind]} there (goal {kind})')
        for c in cells:                     # rock candy that can't be cracked by its colour
            name = self.named(c)
            if name.endswith('_rock_candy') and name[:-11] in COLOURS and COLOURS.index(name[:-11]) not in drawable: self.fail(f'{name} can not be cracked')
        self.check_fixed()
        self.check_runs(cells)
        self.check_reach(cells)
        self.check_fruit(cells)
        if not self.first_move(): self.fail('no first move')

    def check_runs(self, cells):
        """Some run of three must be able to cover each waffle and each cage."""
        covered = set()
        for c in cells:
            for run in ((c, c + 1, c + 2) if c % self.width < self.width - 2 else (), range(c, c + 3 * self.width, self.width)):
                if run and max(run) < len(self.tile) and all(self.tile[n] > 1 for n in run): covered.update(run)
        lost = [divmod(c, self.width) for c in cells if (self.waffle[c] or self.cage[c]) and c not in covered]
        if lost: self.fail(f'no run fits over {lost}')

    def check_reach(self, cells):
        """Every cell must fill again: from above, or by sliding from the upper left or right."""
        reach = set()
        for c in cells:
            row, column = divmod(c, self.width)
            if self.tile[c] and (not row or reach & {c - self.width + d for d in (-1, 0, 1) if 0 <= column + d < self.width}): reach.add(c)
        lost = [divmod(c, self.width) for c in cells if self.tile[c] > 1 and c not in reach]
        if lost: self.fail(f'cells that nothing falls into: {lost}')

    def check_fruit(self, cells):
        """Fruit must be able to fall, slide or be swapped to an exit."""
        starts = {c for c in cells if 'collectible' in self.named(c)}
        if self.fruit_max: starts |= {c for c in range(self.width) if self.tile[c] > 1 and (not self.spawn or c in self.spawn)}
        ends = set(self.exit_cells) | {(self.height - 1) * self.width + j for j in self.exits}
        for c in ends:
            if self.tile[c] < 2: self.fail(f'the exit {divmod(c, self.width)} is a hole')
        for start in starts:
            seen, todo = {start}, [start]
            while todo:
                c = todo.pop()
                row, column = divmod(c, self.width)
                for i, j in ((row, column - 1), (row, column + 1), (row + 1, column), (row + 1, column - 1), (row + 1, column + 1)):
                    n = i * self.width + j
                    if i < self.height and 0 <= j < self.width and self.tile[n] and n not in seen: seen.add(n); todo.append(n)
            if not seen & ends: self.fail(f'the fruit in {divmod(start, self.width)} finds no exit')

    def fixed_colours(self):
        """Colour 0..5 of each piece that the level fixes and that runs can hold, else -1."""
        def colour(name):
            plain = name.split('_')[0]
            return COLOURS.index(plain) if plain in COLOURS and 'rock' not in name else -1
        return [colour(self.named(c)) for c in range(len(self.item))]

    def check_fixed(self):
        """The game can't mend a run of fixed pieces; and the tutorial's first swap must work."""
        colour = self.fixed_colours()
        for c in range(len(colour)):
            if self.makes_run(colour, c, c): self.fail(f'fixed run through {divmod(c, self.width)}')
        if self.swaps:
            a, b = self.swaps[0]
            if not self.makes_run(colour, a, b) and not all('breaker' in self.named(c) for c in (a, b)): self.fail('the first tutorial swap makes no run')

    def first_move(self):
        """Deals the board a few times without runs and looks for a swap."""
        dice = random.Random(self.number)
        drawable = [c for c in range(6) if self.weights[c] > 0]
        good = 0
        for _ in range(12):
            colour = self.fixed_colours()
            for c, item in enumerate(self.item):
                left = colour[c - 1] if c % self.width > 1 and colour[c - 1] == colour[c - 2] else -2
                top = colour[c - self.width] if c >= 2 * self.width and colour[c - self.width] == colour[c - 2 * self.width] else -2
                if item in (1, 28): colour[c] = dice.choice([n for n in drawable if n not in (left, top)])
            fixed = lambda c: self.cage[c] or not self.item[c] or 'chocolate' in self.named(c) or 'rock' in self.named(c)
            good += any(not fixed(a) and not fixed(b) and self.makes_run(colour, a, b)
                        for a in range(len(colour)) for b in ((a + 1) if (a + 1) % self.width else a, a + self.width) if a < b < len(colour))
        return good >= 9

    def makes_run(self, colour, a, b):
        colour = colour[:]
        colour[a], colour[b] = colour[b], colour[a]
        for c in (a, b):
            if colour[c] < 0: continue
            row, column = divmod(c, self.width)
            for line, at in (([colour[row * self.width + j] for j in range(self.width)], column), (colour[column::self.width], row)):
                low = high = at
                while low and line[low - 1] == colour[c]: low -= 1
                while high + 1 < len(line) and line[high + 1] == colour[c]: high += 1
                if high - low > 1: return True
        return False


def load():
    levels, level = [], None
    for line in SOURCE.read_text().splitlines() + ['']:
        word, _, rest = line.strip().partition(' ')
        if line.startswith('#'): continue
        if word == 'level':
            number, _, title = rest.strip().partition(' ')
            level = Level(int(number), title.strip())
        elif level and not word:
            level.finish()
            levels.append(level)
            level = None
        elif level and line.startswith('    '): level.rows.append(line)
        elif level: level.read(word, rest.strip())
    return levels


def apply(results):
    """Stars, and the share of games that are won, as measured with the moves that a level has."""
    rounded = lambda score: max(100, round(score / 100) * 100)
    found = {}
    for line in Path(results).read_text().splitlines():
        v = line.replace('%', '').split()
        found[int(v[0])] = int(v[4]), [int(n) for n in v[13:16]]
    lines, number = [], 0
    for line in SOURCE.read_text().splitlines():
        if line.startswith('level '): number = int(line.split()[1])
        if line.startswith('moves ') and number in found:
            won, scores = found[number]
            one = rounded(scores[0] * 0.6)
            two = max(one + 300, rounded(scores[1]))
            line = f'moves {line.split()[1]:>2}  stars {one} {two} {max(two + 300, rounded(scores[2]))}  win {won}'
        lines.append(line)
    SOURCE.write_text('\n'.join(lines) + '\n')


def main():
    if '--apply' in sys.argv: apply(sys.argv[-1])
    levels = load()
    if '--show' in sys.argv:
        document = json.loads(texts.read(BUILT)[sys.argv[-1]])
        for layer in document['layers']:
            print(layer['name'])
            for i in range(0, len(layer['data']), document['width']): print('', *(f'{n:3}' for n in layer['data'][i:i + document['width']]))
        print(*(f'{k} = {v}' for k, v in document['properties'].items()), sep='\n')
        return
    built, bad = {}, 0
    for level in levels:
        try: level.check()
        except ValueError as error:
            print(error)
            bad += 1
            continue
        built[level.number] = json.dumps(level.document(), separators=(',', ':'))
    if not bad: texts.write(BUILT, built)
    numbers = [level.number for level in levels]
    missing = sorted(set([*range(1, 101), 999]) - set(numbers))
    print((f'{bad} levels refused, none written' if bad else f'{len(levels)} levels written') + (f', missing: {missing}' if missing else ''))
    sys.exit(bool(bad or missing or len(set(numbers)) < len(numbers)))


if __name__ == '__main__':
    main()
