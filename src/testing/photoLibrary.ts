/** What the person picks when the app next opens the photo library. A person who picks no photo goes back. */
export function pickPhoto(address?: string): void {
  async function pick({ target }: Event) {
    if (!(target instanceof HTMLInputElement) || target.type !== 'file') return;
    window.removeEventListener('click', pick, true);
    // The browser would open a window of its own.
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
