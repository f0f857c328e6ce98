"""Writes random-draws.json: what the seeded draws give, worked out with Python's own MD5.

Run it in this folder, then `npm run fix`. Every case is [member of the library, arguments, result].
"""

import json
from hashlib import md5
from math import comb, exp, factorial, log, sqrt


def random(seed):
    digest = md5(seed.encode()).digest()
    return (int.from_bytes(digest[:8], 'big') % 2 ** 53) / 2 ** 53


def in_circle(seed):
    """The first point of the square that falls into the unit circle, and the next sub-seed."""
    i = 0
    while True:
        u, v = (2 * random(f'{seed}::sc{j}') - 1 for j in (i, i + 1))
        if 0 < u * u + v * v < 1:
            return u, u * u + v * v, i + 2
        i += 2


def normal(seed, mean, deviation):
    u, s, _ = in_circle(seed)
    return mean + deviation * u * sqrt(-2 * log(s) / s)


def student(seed, dof):
    u, s, i = in_circle(seed)
    size = sqrt(u * u / s * dof * (s ** (-2 / dof) - 1))
    return -size if random(f'{seed}::sc{i}') < 0.5 else size


def count(seed, probability):
    """The least k whose cumulative probability reaches the draw."""
    k, reached = 0, probability(0)
    while reached < random(seed):
        k += 1
        reached += probability(k)
    return k


def permutation(seed, n):
    result = list(range(n))
    for i in range(n - 1, 0, -1):
        j = int(random(f'{seed}::sc{i}') * (i + 1))
        result[i], result[j] = result[j], result[i]
    return result


functions = {
    'random': random,
    'uniformSample': lambda seed, a, b: a + (b - a) * random(seed),
    'normalSample': normal,
    'tSample': student,
    'binomSample': lambda seed, n, p: count(seed, lambda k: comb(n, k) * p ** k * (1 - p) ** (n - k)),
    'poissonSample': lambda seed, rate: count(seed, lambda k: exp(-rate) * rate ** k / factorial(k)),
    'randomPerm': permutation,
}
cases = [('random', ''), ('random', 'π'), ('uniformSample', 'a', 2, 6), ('randomPerm', 'a', 8)]
cases += [('normalSample', seed, 10, 2) for seed in 'abcdef']
cases += [('tSample', seed, 3) for seed in 'abcdef']
cases += [('binomSample', seed, 20, 0.3) for seed in 'abc']
cases += [('poissonSample', seed, 4) for seed in 'abc']

with open('random-draws.json', 'w') as file:
    rows = [json.dumps([name, arguments, functions[name](*arguments)]) for name, *arguments in cases]
    file.write('[\n' + ',\n'.join(rows) + '\n]\n')
