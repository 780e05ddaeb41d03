/*
 * Turns a parsed GraphQL operation or fragment back into text with a fixed layout. `print` writes
 * the head line, then `blockLines` and `selectionLines` call each other down the tree and indent
 * each level by two more spaces. Heads with variables or arguments go through `headLine`, which
 * decides whether they fit on one line.
 */
import {
  type ArgumentNode,
  type FragmentDefinitionNode,
  type OperationDefinitionNode,
  print as printNode,
  type SelectionNode,
  type SelectionSetNode,
  type TypeNode,
  type VariableDefinitionNode,
} from 'graphql';

/**
 * Counts the whole line, with indentation and the opening brace. A line of exactly 80 characters
 * stays in one piece.
 */
const MAX_WIDTH = 80;

/**
 * Works from the outside in: a non-null list of `ID` first adds the `!`, then the brackets, and
 * gives `[ID]!`.
 */
function typeText(type: TypeNode): string {
  if (type.kind === 'NonNullType') return `${typeText(type.type)}!`;
  return type.kind === 'ListType' ? `[${typeText(type.type)}]` : type.name.value;
}

const variableText = ({ variable, type }: VariableDefinitionNode) =>
  `$${variable.name.value}: ${typeText(type)}`;

const argumentText = ({ name, value }: ArgumentNode) => `${name.value}: ${printNode(value)}`;

/**
 * Returns the line that begins a selection or an operation. If it is too long, each item in the parentheses gets its
 * own line.
 */
function headLine(indent: string, head: string, items: string[], end: string): string {
  const line = `${indent}${head}${items.length > 0 ? `(${items.join(', ')})` : ''}${end}`;
  if (items.length === 0 || line.length <= MAX_WIDTH) return line;
  // The commas disappear here, which GraphQL allows because it treats them like white space.
  return [`${indent}${head}(`, ...items.map((item) => `${indent}  ${item}`), `${indent})${end}`].join('\n');
}

function selectionLines(selection: SelectionNode, indent: string): string[] {
  if (selection.kind === 'FragmentSpread') return [`${indent}...${selection.name.value}`];
  if (selection.kind === 'InlineFragment') throw new Error('Inline fragments are not in use');
  const directives = (selection.directives ?? []).map((directive) => ` @${directive.name.value}`).join('');
  const items = (selection.arguments ?? []).map(argumentText);
  const { selectionSet } = selection;
  // Directives belong after the closing parenthesis, so they are passed as part of the line's end
  // and stay there when the arguments are split over several lines.
  const head = headLine(indent, selection.name.value, items, directives + (selectionSet ? ' {' : ''));
  return selectionSet ? [head, ...blockLines(selectionSet, indent)] : [head];
}

const blockLines = ({ selections }: SelectionSetNode, indent: string): string[] => [
  ...selections.flatMap((selection) => selectionLines(selection, `${indent}  `)),
  `${indent}}`,
];

/** Returns a definition's text as it is written in the code: in a template literal, indented by two spaces. */
export function print(definition: OperationDefinitionNode | FragmentDefinitionNode): string {
  const indent = '  ';
  const name = definition.name?.value ?? '';
  const head =
    definition.kind === 'FragmentDefinition'
      ? `${indent}fragment ${name} on ${definition.typeCondition.name.value} {`
      : headLine(
          indent,
          `${definition.operation} ${name}`,
          (definition.variableDefinitions ?? []).map(variableText),
          ' {',
        );
  // The empty strings at both ends put a line break before the head and after the last brace.
  return ['', head, ...blockLines(definition.selectionSet, indent), ''].join('\n');
}
