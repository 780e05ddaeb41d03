/** Gives back the memory that a browser keeps for a picked photo. One that is drawn already stays. Phones keep files. */
export function releasePhoto(uri: string): void {
  if (uri.startsWith('blob:')) URL.revokeObjectURL(uri);
}
