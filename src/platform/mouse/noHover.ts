/**
 * Replaces the web library's `useHover` in browsers, because the app has no styles for hovering. The original adds
 * seven listeners to each control, which makes pages with many controls open more slowly.
 */
export default function useHover(): void {}
