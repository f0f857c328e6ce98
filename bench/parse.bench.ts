/** Reading statements, against the parser of a LaTeX typesetter on the same texts. */
import katex from 'katex';
import { parse } from '#parser';
import type { BenchLine } from './bench';

/**
 * Turns a block of LaTeX into one statement a line and times `parse` on them against the parser
 * inside KaTeX. Raw text keeps the backslashes as they are written, and trimming removes the line
 * breaks at both ends, which would otherwise add empty statements. Both sides walk the same array
 * and drop the results, so neither time includes any rendering.
 */
const typical = String.raw`
y=2x+1
y=a\sin\left(bx+c\right)+d
f\left(x\right)=x^{2}-4x+3
g\left(x\right)=\frac{1}{x-2}
a=3.5
m=-2
f\left(g\left(x\right)\right)
\left(2,3\right)
\left(x_{1},y_{1}\right)
\left(\cos t,\sin t\right)
r=1+2\cos\left(3\theta\right)
x^{2}+y^{2}=25
y>\frac{1}{2}x-3
x^{2}+y^{2}\le9
1<y<3
y=\left\{x<0:-x,x\ge0:x^{2}\right\}
y=x^{2}\left\{-2<x<2\right\}
\sqrt{x+1}
\sqrt[3]{x^{2}-1}
\left|x-2\right|
\frac{-b+\sqrt{b^{2}-4ac}}{2a}
e^{-x^{2}}
\ln\left(x\right)+\log_{2}\left(x\right)
y_{1}\sim mx_{1}+b
y_{1}\sim a\cdot b^{x_{1}}
L=\left[1,2,3,4,5\right]
\left[1,3...21\right]
L\left[2\right]
L\left[L>2\right]
\operatorname{mean}\left(L\right)
\operatorname{total}\left(L^{2}\right)
\sum_{n=1}^{10}\frac{1}{n^{2}}
\prod_{n=1}^{5}n
\int_{0}^{1}x^{2}dx
\frac{d}{dx}\left(x^{3}-2x\right)
f'\left(2\right)
\operatorname{polygon}\left(\left(0,0\right),\left(4,0\right),\left(2,3\right)\right)
\operatorname{normaldist}\left(0,1\right)
\operatorname{random}\left(5\right)
25\%\operatorname{of}80
5!
\arctan\left(\frac{y}{x}\right)
h\left(t\right)=-4.9t^{2}+v_{0}t+h_{0}
A=P\left(1+\frac{r}{n}\right)^{nt}
p.x+p.y
\operatorname{round}\left(3.14159,2\right)
2\pi r
\sin^{2}\left(x\right)+\cos^{2}\left(x\right)
\left(a+b\right)\left(a-b\right)
3.2\times10^{5}
`
  .trim()
  .split('\n');

/** The typesetter's types leave its parser out. */
const { __parse } = katex as unknown as { __parse(latex: string, options: object): unknown };

/**
 * Fifty texts four times over give 200, the number that appears in the name of the line.
 */
const statements = Array.from({ length: 4 }, () => typical).flat();

export const lines: BenchLine[] = [
  {
    name: `parse of ${statements.length} typical statements`,
    ours: () => {
      for (const latex of statements) parse(latex);
    },
    peer: () => {
      // The empty options leave KaTeX on its default settings.
      for (const latex of statements) __parse(latex, {});
    },
    limit: 1,
    rounds: 100,
  },
];
