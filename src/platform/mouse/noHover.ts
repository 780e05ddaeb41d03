/**
 * Stands for the web library's `useHover` in the program for browsers. Nothing in the app looks another way under a mouse, yet
 * each control would listen for one in seven ways, and pages with many controls would open later for it.
 */
export default function useHover(): void {}
