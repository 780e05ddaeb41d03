/**
 * Frees the memory that a browser uses for a picked photo. If the photo is already visible, it stays so. Phones keep
 * the file.
 */
export function releasePhoto(uri: string): void {
  if (uri.startsWith('blob:')) URL.revokeObjectURL(uri);
}
