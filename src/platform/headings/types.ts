/** For people who hear the app or tab through it: headings say where they are. */
export interface Headings {
  /**
   * Another screen shows. A browser's tab is named after its heading, and a person who had the focus on the last screen finds
   * it on that heading, or on what they used when they left the screen before. Phones do so by themselves.
   */
  showScreen(routeKey: string): void;
  /** Gives the screen that shows the focus, if nothing else has it. */
  regainFocus(): void;
  /** What had the focus has made way on the same screen: it goes to the heading, and never back there by itself. */
  beginAnew(): void;
  /** A button has led to another place of its screen: a browser's focus goes along. */
  moveFocus(view: unknown): void;
  /** Gives the focus to what has come up for a while. Answers how to give it back, if nothing else has it by then. */
  lendFocus(view: unknown): () => void;
  /** Names a dialog's outermost view after its first heading, also after one that comes late. Answers how to stop. */
  nameDialog(view: unknown): () => void;
}
