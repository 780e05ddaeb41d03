/** Browsers press a button with the space key too; check boxes and radio buttons need to be told. */
export const pressWithSpace = (onPress: () => void): object => ({
  onKeyDown: (event: KeyboardEvent) => {
    if (event.key !== ' ') return;
    event.preventDefault();
    onPress();
  },
});
