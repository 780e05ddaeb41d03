/** Picks this photo when the app next opens the photo library. Without an address the user cancels. */
export function pickPhoto(address?: string): void {
  async function pick({ target }: Event) {
    if (!(target instanceof HTMLInputElement) || target.type !== 'file') return;
    window.removeEventListener('click', pick, true);
    // Disable the field for a moment. Otherwise the browser would open its own file dialog.
    target.disabled = true;
    const picked = new DataTransfer();
    if (address) {
      const photo = await (await fetch(address)).blob();
      picked.items.add(new File([photo], 'photo', { type: photo.type }));
    }
    target.files = picked.files;
    target.dispatchEvent(new Event(address ? 'change' : 'cancel'));
  }
  window.addEventListener('click', pick, true);
}
