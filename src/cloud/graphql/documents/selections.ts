/**
 * Part of a selection: a field, `'...Fragment'`, `'field @directive'`, or fields with selections inside.
 * `'field(name)'` passes the operation's variable `name` to the field.
 */
export type Selection = string | { readonly [field: string]: readonly Selection[] };

/** Record types, keyed by fragment name. Each file that defines a fragment declares its type here. */
// biome-ignore lint/suspicious/noEmptyInterface: each file that defines a fragment adds its type
export interface Fragments {}

/** Type of a single item, without lists, null and undefined. */
type ItemOf<Value> = NonNullable<Value> extends readonly (infer Item)[] ? ItemOf<Item> : NonNullable<Value>;

/** Name of a field: `'greeting(timestamp)'` becomes `'greeting'`, `'deviceName @client'` becomes `'deviceName'`. */
type FieldName<Text> = Text extends `${infer Name}(${string}`
  ? Name
  : Text extends `${infer Name} @${string}`
    ? Name
    : Text;

/** Fields that a text selects, directly or through a fragment. */
type FieldsOfText<Text> = Text extends `...${infer Name}`
  ? Name extends keyof Fragments
    ? keyof Fragments[Name]
    : never
  : FieldName<Text>;

/** Fields that are selected inside `Field`. */
type Nested<Selected, Field> = Selected extends Selected
  ? { [Key in keyof Selected]: FieldName<Key> extends Field ? Selected[Key] : never }[keyof Selected]
  : never;

/** Fields of a record that are missing in a selection. */
type MissingFields<Item, Fields extends readonly Selection[]> = Item extends object
  ? {
      [Field in Exclude<keyof Item, '__typename' | FieldsOfText<Extract<Fields[number], string>>> & string]: [
        Nested<Exclude<Fields[number], string>, Field>,
      ] extends [never]
        ? Field
        : Nested<Exclude<Fields[number], string>, Field> extends infer Inner extends readonly Selection[]
          ? MissingFields<ItemOf<Item[Field]>, Inner>
          : never;
    }[Exclude<keyof Item, '__typename' | FieldsOfText<Extract<Fields[number], string>>> & string]
  : never;

/** Causes a compiler error if a selection lacks fields of the result type. The error names these fields. */
export type RequireAllFields<Answer, Fields extends readonly Selection[]> = [
  MissingFields<ItemOf<Answer>, Fields>,
] extends [never]
  ? unknown
  : { isMissing: MissingFields<ItemOf<Answer>, Fields> };
