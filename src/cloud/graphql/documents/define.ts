import type { TypedDocumentNode } from '@apollo/client';
import {
  type ArgumentNode,
  type DocumentNode,
  type FieldNode,
  type FragmentDefinitionNode,
  Kind,
  type NamedTypeNode,
  type NameNode,
  type OperationDefinitionNode,
  OperationTypeNode,
  parseValue,
  type SelectionNode,
  type SelectionSetNode,
  type TypeNode,
} from 'graphql';
import type { Fragments, RequireAllFields, Selection } from './selections';

interface Operation<Root, Fields extends readonly Selection[]> {
  /** GraphQL types of the operation's variables, keyed by variable name, in order. */
  variables?: Record<string, string>;
  /** Root field of the operation. If undefined, `select` lists the root fields. */
  field?: Root | `${Root & string} @client`;
  /**
   * Arguments of the root field. An argument gets the variable of the same name, or its own value: `'report: { type:
   * SPAM }'`. By default, all variables are passed in order.
   */
  arguments?: string[];
  select: Fields;
}

type Definition = OperationDefinitionNode | FragmentDefinitionNode;

const name = (value: string): NameNode => ({ kind: Kind.NAME, value });

const namedType = (text: string): NamedTypeNode => ({ kind: Kind.NAMED_TYPE, name: name(text) });

function nullableType(text: string) {
  if (!text.startsWith('[')) return namedType(text);
  return { kind: Kind.LIST_TYPE, type: typeNode(text.slice(1, -1)) } as const;
}

function typeNode(text: string): TypeNode {
  if (!text.endsWith('!')) return nullableType(text);
  return { kind: Kind.NON_NULL_TYPE, type: nullableType(text.slice(0, -1)) };
}

function argumentNode(text: string): ArgumentNode {
  const [, argument = '', value] = /^(\w+)(?:: (.+))?$/.exec(text) ?? [];
  return {
    kind: Kind.ARGUMENT,
    name: name(argument),
    value: value ? parseValue(value, { noLocation: true }) : { kind: Kind.VARIABLE, name: name(argument) },
  };
}

const FIELD = /^(\w+)(?:\(([^)]*)\))?(?: @(\w+))?$/;

function fieldNode(text: string, select?: readonly Selection[], argumentNames?: string[]): FieldNode {
  const [, field = '', written, directive] = FIELD.exec(text) ?? [];
  return {
    kind: Kind.FIELD,
    name: name(field),
    arguments: (argumentNames ?? written?.split(', ') ?? []).map(argumentNode),
    directives: directive ? [{ kind: Kind.DIRECTIVE, name: name(directive), arguments: [] }] : [],
    selectionSet: select && selectionSet(select),
  };
}

function selectionNodes(selection: Selection): SelectionNode[] {
  if (typeof selection !== 'string') {
    return Object.entries(selection).map(([field, select]) => fieldNode(field, select));
  }
  if (!selection.startsWith('...')) return [fieldNode(selection)];
  return [{ kind: Kind.FRAGMENT_SPREAD, name: name(selection.slice(3)), directives: [] }];
}

const selectionSet = (select: readonly Selection[]): SelectionSetNode => ({
  kind: Kind.SELECTION_SET,
  selections: select.flatMap(selectionNodes),
});

function spreadsOf({ selections }: SelectionSetNode): string[] {
  return selections.flatMap((selection) => {
    if (selection.kind === 'FragmentSpread') return [selection.name.value];
    return selection.selectionSet ? spreadsOf(selection.selectionSet) : [];
  });
}

/** Fragments, keyed by name, in the order of definition. A fragment must be defined after those that it uses. */
const fragments = new Map<string, FragmentDefinitionNode>();

/** Documents, keyed by the operation or fragment that they define. */
export const documents = new Map<Definition, DocumentNode>();

function register(definition: Definition): DocumentNode {
  const needed = new Set<string>();
  const collect = (part: Definition) => {
    for (const spread of spreadsOf(part.selectionSet)) {
      const fragment = fragments.get(spread);
      if (!fragment) throw new Error(`The fragment ${spread} is not defined yet`);
      needed.add(spread);
      collect(fragment);
    }
  };
  collect(definition);
  const spread = [...fragments.values()].filter((fragment) => needed.has(fragment.name.value));
  const document: DocumentNode = { kind: Kind.DOCUMENT, definitions: [definition, ...spread] };
  documents.set(definition, document);
  return document;
}

function defineFragment(fragmentName: string, on: string, select: readonly Selection[]): DocumentNode {
  const definition: FragmentDefinitionNode = {
    kind: Kind.FRAGMENT_DEFINITION,
    name: name(fragmentName),
    typeCondition: namedType(on),
    directives: [],
    selectionSet: selectionSet(select),
  };
  const document = register(definition);
  fragments.set(fragmentName, definition);
  return document;
}

/** Defines a fragment. Its type must be declared in `Fragments`. */
export const fragment = <Name extends keyof Fragments, const Fields extends readonly Selection[]>(
  fragmentName: Name,
  on: string,
  select: Fields & RequireAllFields<Fragments[Name], Fields>,
): TypedDocumentNode<Fragments[Name]> => defineFragment(fragmentName, on, select);

/** Defines a fragment for each row of a table. The fragment has the name of its GraphQL type. */
export const defineFragments = <
  Name extends keyof Fragments,
  const Table extends Readonly<Record<Name, readonly Selection[]>>,
>(
  table: Table & { readonly [Type in Name]: RequireAllFields<Fragments[Type], Table[Type]> },
) =>
  Object.fromEntries(
    Object.entries<readonly Selection[]>(table).map(([type, select]) => [
      type,
      defineFragment(type, type, select),
    ]),
  ) as { [Type in Name]: TypedDocumentNode<Fragments[Type]> };

const defineOperation =
  (operation: OperationTypeNode) =>
  /** `Data` is the type of the response. The selection must include all of its fields. */
  <Data, Variables, const Fields extends readonly Selection[], Root extends keyof Data & string = never>(
    operationName: string,
    definition: Operation<Root, Fields> & {
      select: RequireAllFields<[Root] extends [never] ? Data : Data[Root], Fields>;
    },
  ): TypedDocumentNode<Data, Variables> => {
    const { variables = {}, field, arguments: order = Object.keys(variables), select } = definition;
    return register({
      kind: Kind.OPERATION_DEFINITION,
      operation,
      name: name(operationName),
      variableDefinitions: Object.entries(variables).map(([variable, type]) => ({
        kind: Kind.VARIABLE_DEFINITION,
        variable: { kind: Kind.VARIABLE, name: name(variable) },
        type: typeNode(type),
        directives: [],
      })),
      directives: [],
      selectionSet: field
        ? { kind: Kind.SELECTION_SET, selections: [fieldNode(field, select, order)] }
        : selectionSet(select),
    });
  };

export const query = defineOperation(OperationTypeNode.QUERY);
export const mutation = defineOperation(OperationTypeNode.MUTATION);
export const subscription = defineOperation(OperationTypeNode.SUBSCRIPTION);
