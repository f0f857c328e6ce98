"""Writes special-functions.json: values of special functions and distributions, from mpmath.

Run it in this folder, then `npm run fix`. Every case is [member of the library, arguments, value];
arguments are taken as the doubles they are, infinite ones written as texts.
"""

import json

from mpmath import (asinh, atanh, betainc, binomial, cot, diff, erf, erfc, exp, expm1, fsum, gamma,
                    gammainc, inf, log, loggamma, mp, mpf, npdf, pi, psi, quad, sinh, sqrt)

mp.dps = 60


def t_density(x, dof):
    return gamma((dof + 1) / 2) / gamma(dof / 2) / sqrt(dof * pi) * (1 + x * x / dof) ** (-(dof + 1) / 2)


def t_below(x, dof):
    """P(T <= x); for x < 0 straight from the tail, so that nothing cancels."""
    if x > 0:
        return 1 - t_below(-x, dof)
    return 0 if x == -inf else betainc(dof / 2, mpf(1) / 2, 0, dof / (dof + x * x), regularized=True) / 2


def quantile(p, below):
    """The quantile of a law that is symmetric about 0: bisects in the logarithm of the distance."""
    if p > 0.5:
        return -quantile(1 - p, below)
    low, high = mpf(-100), mpf(100)
    for _ in range(250):
        middle = (low + high) / 2
        if below(-exp(middle)) > p:
            low = middle
        else:
            high = middle
    return -exp(low)


def normal_between(a, b, mean, deviation):
    a, b = (a - mean) / deviation, (b - mean) / deviation
    if b <= 0:
        a, b = -b, -a
    return (erfc(a / sqrt(2)) - erfc(b / sqrt(2))) / 2


def binomial_probability(k, n, p):
    return binomial(n, k) * p ** k * (1 - p) ** (n - k)


def binomial_between(a, b, n, p):
    if n <= 10000:
        return fsum(binomial_probability(mpf(k), n, p) for k in range(int(a), int(b) + 1))
    # P(X > b) is an incomplete beta integral, whose integrand is as narrow as the law itself.
    def above(k):
        if k >= n:
            return mpf(0)
        width = sqrt(p * (1 - p) / n)
        scale = loggamma(n + 1) - loggamma(k + 1) - loggamma(n - k)
        density = lambda t: exp(scale + k * log(t) + (n - k - 1) * log(1 - t))
        return quad(density, [p - i * width for i in range(50, -1, -1)])
    # Of the two tails the smaller one, read off at the other side if need be.
    return above(a - 1) - above(b) if a > n * p else binomial_between(n - b, n - a, n, 1 - p)


def poisson_between(a, b, rate):
    def at_least(k):
        return mpf(1) if k <= 0 else mpf(0) if k == inf else gammainc(k, 0, rate, regularized=True)
    return at_least(a) - at_least(b + 1)


functions = {
    'sinh': sinh,
    'asinh': asinh,
    'atanh': atanh,
    'expm1': expm1,
    'gamma': gamma,
    'lnGamma': loggamma,
    'polyGamma': lambda m, x: psi(int(m), x),
    'cotDerivative': lambda m, x: diff(cot, x, int(m)),
    'erf': erf,
    'erfcx': lambda x: exp(x * x) * erfc(x),
    'normalpdf': npdf,
    'normalcdf': normal_between,
    'invNorm': lambda p: quantile(p, lambda x: erfc(-x / sqrt(2)) / 2),
    'tpdf': t_density,
    'tcdf': lambda a, b, dof: t_below(b, dof) - t_below(a, dof),
    'invT': lambda p, dof: quantile(p, lambda x: t_below(x, dof)),
    'binompdf': binomial_probability,
    'binomcdf': binomial_between,
    'poissonpdf': lambda k, rate: exp(-rate) * rate ** k / gamma(k + 1),
    'poissoncdf': poisson_between,
}

cases = {
    'sinh': [(1e-10,), (-3,)],
    'asinh': [(1e-10,), (-3,)],
    'atanh': [(-1e-10,), (0.9,)],
    'expm1': [(1e-10,), (-3,)],
    'gamma': [(0.1,), (4.5,), (14.9,), (15.1,), (19,), (60.2,), (119.9,), (120.1,), (169.5,), (-0.5,), (-20.3,)],
    'lnGamma': [(0.3,), (14.9,), (15.1,), (1e5,)],
    'polyGamma': [(0, 1), (0, 0.1), (1, 3.3), (2, 12), (3, -0.7), (0, -10.5)],
    'cotDerivative': [(0, 2), (1, 2), (2, 2), (3, 2), (4, 2), (7, 0.5)],
    'erf': [(0.064,), (0.066,), (-0.5,), (3,)],
    'erfcx': [(-7,), (-2,), (0.5,), (10,), (51,), (1e8,)],
    'normalpdf': [(38, 0, 1), (80, 100, 15)],
    'normalcdf': [(-inf, -37, 0, 1), (10, 12, 0, 1), (70, 145, 100, 15), (-90, -88, -100, 1), (1, 2, 12, 1),
                  (10, inf, 0, 1)],
    'invNorm': [(1e-310,), (1e-10,), (0.02,), (0.3,), (0.975,)],
    'tpdf': [(-4, 200), (1, 3.5)],
    'tcdf': [(-inf, -0.5, 60), (-inf, -1.5, 45), (-inf, 2, 1.5), (20, 30, 4), (-inf, -3900, 4),
             (-inf, -1e5, 3), (-inf, -1e6, 45), (0, 1, 0.3)],
    'invT': [(0.9, 2.5), (0.999, 100), (1e-20, 5), (1e-20, 1), (0.05, 2), (0.95, 4), (0.2, 0.5)],
    'binompdf': [(3, 10, 0.3), (0, 1000, 0.001), (480, 1000, 0.5)],
    'binomcdf': [(0, 20, 100, 0.5), (90, 100, 100, 0.5), (0, 4800, 10000, 0.5), (41, 60, 100, 0.5),
                 (0, 499997000000, 1e12, 0.5), (300002000000, 1e12, 1e12, 0.3)],
    'poissonpdf': [(0, 3), (20, 0.5), (1000, 1010)],
    'poissoncdf': [(0, 4, 30), (60, inf, 30), (90, 110, 100), (0, 3, 2), (5, inf, 0.5), (0, 2, 40),
                   (60, inf, 10), (0, 999, 1000), (0, 99500, 1e5)],
}


def write(x):
    return float(x) if abs(x) < inf else 'Infinity' if x > 0 else '-Infinity'


table = [
    [name, [write(x) for x in arguments], float(functions[name](*map(mpf, arguments)).real)]
    for name, rows in cases.items()
    for arguments in rows
]
with open('special-functions.json', 'w') as file:
    file.write('[\n' + ',\n'.join(map(json.dumps, table)) + '\n]\n')
