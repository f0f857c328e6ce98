import { expect, test } from 'vitest';
import { parse } from '#parser';
import builtinframe from '../builtinframe';
import { defaultPolicy } from '../policy';

const { NEGATIVE_INFINITY: least, POSITIVE_INFINITY: greatest } = Number;

test.for([
  ['\\{x>3\\}', [3, greatest]],
  ['\\{2x<=4\\}', [least, 2]],
  ['\\{-x<1\\}', [-1, greatest]],
  ['\\{x-x>1\\}', 'empty'],
  ['\\{x-x<1\\}', [least, greatest]],
  ['\\{x^2>1\\}', 'unknown'],
  ['\\{x>a\\}', 'unknown'],
  ['\\{x=2\\}', 'unknown'],
  ['\\{y>5:1\\}', [least, greatest]],
  ['\\{x>0:x^2\\}', [0, greatest]],
  ['\\{x>0:x^2,1\\}', 'unknown'],
  ['\\{1<x:\\{x<4:x\\}\\}', [1, 4]],
  ['\\{1<x<4:\\sin(x)\\}+\\{x>2:x\\}', [2, 4]],
  ['\\{x<1:x\\}+\\{x>2:x\\}', 'empty'],
  ['(\\{x>0:x\\},\\{x<1:x\\})', [0, 1]],
  ['[\\{x>0:x\\},\\{x>0:x^2\\}]', [0, greatest]],
  ['[\\{x>0:x\\},\\{x>1:x^2\\}]', 'unknown'],
  ['\\{\\{x>0:1\\}>0:x\\}', [0, greatest]],
] as const)('%s is defined for x in %j', ([latex, expected]) => {
  const tree = parse(latex).getConcreteTree(defaultPolicy, builtinframe);
  const domain = tree.boundDomain('x');
  expect(domain.type === 'known' ? domain.bounds : domain.type).toEqual(expected);
});
