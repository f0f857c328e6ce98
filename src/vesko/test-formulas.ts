/** For tests: formulas as math fields write them. */
export const formulas = String.raw`
y=mx+b
y=ax^{2}+bx+c
x=\frac{-b+\sqrt{b^{2}-4ac}}{2a}
\frac{y_{2}-y_{1}}{x_{2}-x_{1}}
\left(x-h\right)^{2}+\left(y-k\right)^{2}=r^{2}
\frac{x^{2}}{a^{2}}+\frac{y^{2}}{b^{2}}=1
y=a\sin\left(bx+c\right)+d
f\left(x\right)=x^{3}-3x
g\left(x\right)=f\left(x-1\right)+2
f\left(g\left(x\right)\right)
f^{2}\left(x\right)
\tan\left(\frac{\pi}{4}\right)
\cot^{2}\theta+1=\csc^{2}\theta
\arcsin\left(\frac{1}{2}\right)
\sinh x+\cosh x
\operatorname{sech}x
\operatorname{arccosh}\left(2\right)
\ln\left(e^{2}\right)
\log\left(x+1\right)
\log_{b}\left(x^{n}\right)=n\log_{b}\left(x\right)
\log_{2}^{3}x
\exp\left(-\frac{x^{2}}{2}\right)
e^{i\pi}+1=0
2^{10}
2^{-x}
x^{2n+1}
x^{\left(a+b\right)}
x^{\left(a\right)\left(b\right)}
\left(1+\frac{1}{n}\right)^{n}
a_{1}+a_{2}+a_{3}
a_{n}=a_{n-1}+d
t_{0}
T_{max}-T_{min2}+P_{1}.x
C_{osine}
\sigma^{2}
\Delta_{x}
\alpha_{2}^{3}
A\left(2,3\right)
P=\left(1,b\right)
\left(\cos t,\sin t\right)
\left(t,t^{2}\right)
\left[\left(0,0\right),\left(1,2\right)\right]
L=\left[1,2,3\right]
L\left[1\right]+L\left[2\right]
\operatorname{total}\left(L\right)
\operatorname{length}\left(L\right)
\operatorname{join}\left(A,B\right)
\operatorname{shuffle}\left(L,3\right)
\operatorname{random}\left(10\right)
\operatorname{polygon}\left(A,B,C\right)
\operatorname{midpoint}\left(A,B\right)
\operatorname{rgb}\left(255,0,0\right)
C=#c74440
\operatorname{histogram}\left(L,2\right)
\operatorname{mod}\left(7,3\right)
\operatorname{floor}\left(x\right)
\operatorname{sign}\left(x\right)\left|x\right|
\operatorname{normaldist}\left(0,1\right)
\operatorname{uniformdist}\left(0,1\right)
\operatorname{IndependentTTest}\left(A,B\right)
\operatorname{ans}\cdot2
\operatorname{nPr}\left(5,2\right)
\sum_{n=0}^{\infty}\frac{x^{n}}{n!}
\sum_{i=1}^{n}x_{i}y_{i}
\prod_{k=1}^{n}\left(1+k\right)
\int_{-1}^{1}\sqrt{1-x^{2}}dx
\int_{a}^{b}f\left(t\right)dt
\frac{d}{dx}\sin\left(x^{2}\right)
\frac{\frac{a}{b}+1}{\frac{c}{\frac{d}{2}}}
\frac{1}{1+\frac{1}{1+\frac{1}{x}}}
\frac{}{}
\sqrt{x^{2}+y^{2}}
\sqrt{\frac{1}{2}}
\sqrt{1+\sqrt{2+\sqrt{3}}}
\sqrt[3]{a+\sqrt{b}}
\sqrt[10]{2}
\frac{\sqrt{2}}{2}
\frac{1}{2}\sqrt{3}
\frac{1}{2}^{3}
\frac{3}{4}x
\frac{3}{4}a
1\frac{1}{2}
y=\left\{x>0\right\}
y=\left\{x<-1:x+2,-1\le x\le1:x^{2},\sqrt{x}\right\}
0<x<1
-2\le y<3
x^{2}+y^{2}\le1
x^{2}<k
y<\left|x\right|-1
\left|a+b\right|\le\left|a\right|+\left|b\right|
\left|\left|x\right|-\left|y\right|\right|
y_{1}\sim ax_{1}^{2}+bx_{1}+c
y_{1}\sim a\sin\left(bx_{1}\right)
50\%
15\%\operatorname{of}200
\left(n-1\right)!
\frac{n!}{k!\left(n-k\right)!}
1.5\cdot10^{-9}
1000000
.001
x\times y
\left[0,\frac{\pi}{4}...2\pi\right]
\left[n^{2},n=\left[1...10\right]\right]
P.x+P.y
D.\operatorname{cdf}\left(0,1\right)
ABCd
XYZ
aB
Kk
x^{K}
5a+5J
3k
2\beta b
i^{2}=-1
\chi^{2}
\phi\left(x\right)
\Omega_{0}
\kappa=\sin\kappa
a\parallel b
a\perp b
x=5\pm2
A\cup B
x\in A
90\degree
f''\left(x\right)+f'\left(x\right)=0
e^{-f'\left(x\right)}
x'
x^{2}+1
y=x^{2}
y=-3x+2
f\left(x\right)=\sin\left(x\right)
\sin^{2}x+\cos^{2}x=1
\log_{2}\left(8\right)
\log_{10}100
\ln x
\frac{1}{2}
\frac{1}{2}3
\frac{x^{2}+1}{x-1}
\frac{\frac{1}{2}}{3}
\sqrt{x}
\sqrt[3]{x+1}
\sqrt{\sqrt{x}}
\sqrt[3]{\sqrt[4]{x}}
\sqrt[n]{\frac{a}{b}}
\sum_{n=1}^{10}\frac{1}{n}
\prod_{n=1}^{5}n^{2}
\int_{0}^{1}x^{2}dx
\int_{0}^{\pi}\sin xdx
x_{1}
x_{12}+y_{3}
x_{max}
v_{total}
x_{1}2
x_{1}^{2}
x_{a}^{2}
a_{n+1}
e^{-x^{2}}
e^{f'\left(x\right)}
f'\left(x\right)
f''\left(x\right)
f_{1}'\left(x\right)
f_{n}'\left(x\right)
\left|x\right|
\left|\left|x\right|-1\right|
\left|x-\left|y\right|\right|
\left|2\left|x\right|-1\right|
\left|\left|x\right|\left|y\right|\right|
\left|x^{2}\left|y\right|\right|
\left|e^{\left|x\right|}-1\right|
x^{\left|n\left|k\right|\right|}
\left|2\int_{0}^{1}\left|x\right|dx\right|
\left|\sin^{2}\left|x\right|\right|
\left|\left|T_{max}\right|-1\right|
\sum_{n=0}^{\sqrt{k}+\sqrt[3]{k}}n
\left|x\right|+\left|y\right|=1
\left[1,2,3\right]
\left[1...10\right]
\left[0,0.1...1\right]
\left(1,2\right)
\left(x_{1},y_{1}\right)
\left\{x>0:1,2\right\}
\left\{x<0:-x,x\ge0:x\right\}
y=x\left\{0<x<5\right\}
y=x^{2}\left\{x\le3\right\}
y>x
y\ge x
y\le x^{2}
x^{2}+y^{2}=25
r=\theta
r=2\sin\left(3\theta\right)
y_{1}\sim mx_{1}+b
\operatorname{mean}\left(L\right)
\operatorname{sort}\left(L\right)
\operatorname{nCr}\left(5,3\right)
\operatorname{TTest}\left(A,B\right)
5!
20\%\operatorname{of}5
\pi r^{2}
2\pi r
\theta_{1}
\theta_{max}
\infty
x\to\infty
\frac{d}{dx}x^{2}
\operatorname{distance}\left(A,B\right)
\operatorname{stdevp}\left(L\right)
a\cdot b
3\cdot4
12\div3
\max\left(1,2\right)
\min\left(a,b\right)
\gcd\left(12,8\right)
\operatorname{lcm}\left(12,8\right)
L\left[1\right]
L\left[2...4\right]
L\left[L>3\right]
AB+BC
ABc
A_{B}C
x^{a<b}
\sum_{n<5}^{10}n
3.5
0.5x
.5
3.b
1,b
2e^{x}
2a
2.5a
10^{-3}
1.2\cdot10^{5}
M_{1}
P.x
L.\operatorname{mean}
\operatorname{normaldist}\left(0,1\right).\operatorname{pdf}\left(x\right)
\kappa
\sin\kappa
\tan^{-1}\left(x\right)
\operatorname{arcsinh}^{2}\left(x\right)
\operatorname{abs}\left(x\right)^{2}
ab\sin C
e^{\operatorname{abs}\left(x\right)}y
e^{\sin x}y
e^{\log_{2}x}y
e^{\sum_{n=1}^{3}n}
\sum_{n=a_{1}}^{x^{2}}n^{2}
\sum_{k=0}^{n}\sum_{j=0}^{k}jk
x^{\frac{1}{2}}
x^{\frac{a^{2}}{b}}c
x^{a_{b}}c
x^{y^{z}}w
x^{a^{b}=c}d
x\approx3
a\neq b
x^{2}\approx3
x^{a\approx b}c
\left|2\right|
a:b
\frac{a:4}{2:3}
a/b
\alpha\beta\gamma
\Delta x
\Omega
\phi\psi\omega\chi\eta
2\theta
\theta2
\chi2
a2
k<3
x^{2}k
3\%
x=3k
K=3
`
  .trim()
  .split('\n');
