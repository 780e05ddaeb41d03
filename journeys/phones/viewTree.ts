interface ViewNode {
  tag: number;
  kind: string;
  props: Record<string, unknown>;
  /** Target for the view's events. */
  handle: unknown;
  children: ViewNode[];
}

type Dispatch = (handle: unknown, type: string, event: object) => void;

const WINDOW = { x: 0, y: 0, width: 390, height: 844 };
/** Layout that is reported for every view. That is enough for views that only check whether they have a size. */
const PIECE = { ...WINDOW, height: 60 };
const INSETS = { top: 47, bottom: 34, left: 0, right: 0 };
const TEXT_KINDS = ['RCTText', 'RCTVirtualText', 'RCTSelectableText'];

const getText = ({ kind, props, children }: ViewNode): string =>
  kind === 'RCTRawText' ? String(props.text) : children.map(getText).join('');
const getName = (node: ViewNode) => String(node.props.accessibilityLabel ?? getText(node));

const isPressable = ({ props }: ViewNode) =>
  props.onClick && !(props.accessibilityState as { disabled?: boolean } | undefined)?.disabled;

/** Replaces the phone's native views. Keeps the tree of views, and reports a size to each. */
export function createViewTree() {
  let roots: ViewNode[] = [];
  let dispatch: Dispatch = () => {};
  const measured = new Set<number>();
  /** Texts outside a text view. Phones don't render them. */
  const strayTexts = new Set<string>();

  function* list(nodes = roots, isInText = false): Generator<{ node: ViewNode; isInText: boolean }> {
    for (const node of nodes) {
      if (node.props.display === 'none') continue;
      yield { node, isInText };
      yield* list(node.children, isInText || TEXT_KINDS.includes(node.kind));
    }
  }

  function measure() {
    for (const { node, isInText } of [...list()]) {
      if (node.kind === 'RCTRawText' && !isInText && node.props.text) strayTexts.add(String(node.props.text));
      if (measured.has(node.tag)) continue;
      measured.add(node.tag);
      if (node.props.onLayout) dispatch(node.handle, 'topLayout', { layout: PIECE, target: node.tag });
      if (node.kind === 'RNCSafeAreaProvider')
        dispatch(node.handle, 'topInsetsChange', { insets: INSETS, frame: WINDOW });
    }
  }

  const copy = (node: ViewNode, children: readonly ViewNode[] = [], props = {}): ViewNode => ({
    ...node,
    props: { ...node.props, ...props },
    children: [...children],
  });
  const bounds = [PIECE.x, PIECE.y, PIECE.width, PIECE.height] as const;
  const manager = {
    createNode: (tag: number, kind: string, _root: number, props: object, handle: unknown): ViewNode => ({
      tag,
      kind,
      props: { ...props },
      handle,
      children: [],
    }),
    cloneNodeWithNewChildren: (node: ViewNode, children?: ViewNode[]) => copy(node, children),
    cloneNodeWithNewProps: (node: ViewNode, props: object) => copy(node, node.children, props),
    cloneNodeWithNewChildrenAndProps: (node: ViewNode, ...changes: [object] | [ViewNode[], object]) =>
      changes.length === 1 ? copy(node, [], changes[0]) : copy(node, ...changes),
    createChildSet: (): ViewNode[] => [],
    appendChild: (parent: ViewNode, child: ViewNode) => void parent.children.push(child),
    appendChildToSet: (set: ViewNode[], child: ViewNode) => void set.push(child),
    completeRoot(_root: number, set: ViewNode[]) {
      roots = set;
      setImmediate(measure);
    },
    registerEventHandler(handler: Dispatch) {
      dispatch = handler;
    },
    measure: (_node: ViewNode, callback: (...values: number[]) => void) => callback(...bounds, 0, 0),
    measureInWindow: (_node: ViewNode, callback: (...values: number[]) => void) => callback(...bounds),
    getBoundingClientRect: () => bounds,
    getParentNode: () => undefined,
    setNativeProps() {},
    dispatchCommand() {},
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
  };

  /** Returns the matching view with the shortest name, such as a button and not the card around it. */
  function find(name: string | RegExp, isMatch: (node: ViewNode) => unknown): ViewNode | undefined {
    const isNamed = (node: ViewNode) =>
      typeof name === 'string' ? getName(node) === name : name.test(getName(node));
    return [...list()]
      .map(({ node }) => node)
      .filter((node) => isMatch(node) && isNamed(node))
      .sort((a, b) => getName(a).length - getName(b).length)[0];
  }

  return {
    manager,
    strayTexts,
    /** The texts on all open screens. */
    getTexts: () =>
      [...list()].flatMap(({ node }) => (TEXT_KINDS.includes(node.kind) ? [getText(node)] : [])),
    /** Presses the button with this name. Returns whether there is one. */
    press(name: string | RegExp): boolean {
      const button = find(name, isPressable);
      if (button) dispatch(button.handle, 'topClick', {});
      return !!button;
    },
    fill(name: string, text: string): boolean {
      const field = find(name, ({ kind }) => kind.includes('TextInput'));
      if (field) dispatch(field.handle, 'topChange', { text, eventCount: 1, target: field.tag });
      return !!field;
    },
  };
}

export type ViewTree = ReturnType<typeof createViewTree>;
