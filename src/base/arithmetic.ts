type Variables = Readonly<Record<string, number | undefined>>;

const OPERATORS: Record<string, { rank: number; apply(left: number, right: number): number }> = {
  '+': { rank: 1, apply: (left, right) => left + right },
  '-': { rank: 1, apply: (left, right) => left - right },
  '*': { rank: 2, apply: (left, right) => left * right },
  '/': { rank: 2, apply: (left, right) => left / right },
};

const TOKEN = /\s*(\d+\.?\d*|\.\d+|[a-z_]\w*|[-+*/()])\s*/iy;

function readTokens(expression: string): string[] {
  const tokens: string[] = [];
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < expression.length) {
    const at = TOKEN.lastIndex;
    const [, token] = TOKEN.exec(expression) ?? [];
    if (!token) throw new SyntaxError(`"${expression}" can't be read from character ${at + 1} on`);
    tokens.push(token);
  }
  return tokens;
}

/**
 * Returns the value of an expression such as "target_temp - 0.5 * (target_temp - 60)". Throws if the expression is
 * malformed or names an unknown variable.
 */
export function evaluateArithmetic(expression: string, variables: Variables): number {
  const tokens = readTokens(expression);
  let position = 0;
  const next = () => tokens[position++];

  function readValue(): number {
    const token = next();
    if (token === '-') return -readValue();
    if (token === '+') return readValue();
    if (token === '(') {
      const value = readSum(1);
      if (next() !== ')') throw new SyntaxError(`"${expression}" lacks a closing parenthesis`);
      return value;
    }
    if (token === undefined || token === ')' || token in OPERATORS) {
      throw new SyntaxError(`"${expression}" lacks a value`);
    }
    if (/^[\d.]/.test(token)) return Number(token);
    const value = Object.hasOwn(variables, token) ? variables[token] : undefined;
    if (value === undefined) throw new ReferenceError(`"${expression}" needs ${token}`);
    return value;
  }

  /** Reads values and combines them, until an operator has a lower precedence than `rank`. */
  function readSum(rank: number): number {
    let value = readValue();
    for (;;) {
      const operator = OPERATORS[tokens[position] ?? ''];
      if (!operator || operator.rank < rank) return value;
      position += 1;
      value = operator.apply(value, readSum(operator.rank + 1));
    }
  }

  const value = readSum(1);
  if (position < tokens.length) throw new SyntaxError(`"${expression}" goes on after its end`);
  return value;
}
