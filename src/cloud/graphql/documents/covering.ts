/**
 * A field, `'...Fragment'`, `'field @directive'`, or fields with their own selection. `'field(name)'` gives a field the
 * operation's variable of that name.
 */
export type Selection = string | { readonly [field: string]: readonly Selection[] };

/** The record that each fragment stands for, by the fragment's name. The file that defines one declares it here. */
// biome-ignore lint/suspicious/noEmptyInterface: each file of documents adds its own
export interface Fragments {}

/** What an answer holds for one item: lists and what may be missing count as their items. */
type ItemOf<Value> = NonNullable<Value> extends readonly (infer Item)[] ? ItemOf<Item> : NonNullable<Value>;

/** `'greeting(timestamp)'` and `'deviceName @client'` are fields, too. */
type FieldName<Text> = Text extends `${infer Name}(${string}`
  ? Name
  : Text extends `${infer Name} @${string}`
    ? Name
    : Text;

/** The fields that a text selects: its own, or those of the fragment that it spreads. */
type FieldsOfText<Text> = Text extends `...${infer Name}`
  ? Name extends keyof Fragments
    ? keyof Fragments[Name]
    : never
  : FieldName<Text>;

/** What is selected of a field that has fields of its own. */
type Nested<Selected, Field> = Selected extends Selected
  ? { [Key in keyof Selected]: FieldName<Key> extends Field ? Selected[Key] : never }[keyof Selected]
  : never;

/** The fields of a record that a selection forgets. */
type Forgotten<Item, Fields extends readonly Selection[]> = Item extends object
  ? {
      [Field in Exclude<keyof Item, '__typename' | FieldsOfText<Extract<Fields[number], string>>> & string]: [
        Nested<Exclude<Fields[number], string>, Field>,
      ] extends [never]
        ? Field
        : Nested<Exclude<Fields[number], string>, Field> extends infer Inner extends readonly Selection[]
          ? Forgotten<ItemOf<Item[Field]>, Inner>
          : never;
    }[Exclude<keyof Item, '__typename' | FieldsOfText<Extract<Fields[number], string>>> & string]
  : never;

/** Refuses a selection that lacks a field of its answer's type, and names it. */
export type Covering<Answer, Fields extends readonly Selection[]> = [
  Forgotten<ItemOf<Answer>, Fields>,
] extends [never]
  ? unknown
  : { isMissing: Forgotten<ItemOf<Answer>, Fields> };
