/** Internal modules of `react-native-web`, which has no types of its own. */
declare module 'react-native-web/dist/exports/StyleSheet' {
  const StyleSheet: {
    create<Name extends string>(styles: Record<Name, object>): Record<Name, object>;
    flatten(style: unknown): Record<string, unknown> | undefined;
  };
  export default StyleSheet;
}
declare module 'react-native-web/dist/exports/Text/TextAncestorContext' {
  const context: import('react').Context<boolean>;
  export default context;
}
declare module 'react-native-web/dist/exports/UIManager' {
  const manager: Record<'measure' | 'measureInWindow' | 'measureLayout', (...all: unknown[]) => void>;
  export default manager;
}
declare module 'react-native-web/dist/modules/AccessibilityUtil' {
  const util: { propsToAccessibilityComponent(props: object): string | undefined };
  export default util;
}
declare module 'react-native-web/dist/modules/createDOMProps' {
  export default function createDOMProps(
    type: string,
    props: object,
    options: { writingDirection: unknown },
  ): object;
}
declare module 'react-native-web/dist/modules/forwardedProps' {
  type Names = Record<string, true>;
  export const defaultProps: Names;
  export const accessibilityProps: Names;
  export const clickProps: Names;
  export const focusProps: Names;
  export const keyboardProps: Names;
  export const mouseProps: Names;
  export const touchProps: Names;
  export const styleProps: Names;
}
declare module 'react-native-web/dist/modules/useElementLayout' {
  export default function useElementLayout(
    element: import('react').RefObject<unknown>,
    onLayout: unknown,
  ): void;
}
declare module 'react-native-web/dist/modules/useLocale' {
  export function useLocaleContext(): { direction: string };
  export function getLocaleDirection(language: unknown): string;
  export const LocaleProvider: import('react').FC<
    import('react').PropsWithChildren<{ direction?: unknown; locale?: unknown }>
  >;
}
declare module 'react-native-web/dist/modules/useResponderEvents' {
  export default function useResponderEvents(
    element: import('react').RefObject<unknown>,
    props: object,
  ): void;
}

declare module 'react-native-web/dist/modules/usePressEvents/PressResponder' {
  type Handler = (event: import('react').SyntheticEvent) => void;
  export default class PressResponder {
    constructor(config: object);
    configure(config: object): void;
    reset(): void;
    getEventHandlers(): Record<'onClick' | 'onKeyDown' | 'onContextMenu', Handler>;
  }
}
