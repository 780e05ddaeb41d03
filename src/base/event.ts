/** Something that happens at one moment and is of no use later, so that no slice keeps it. */
export function createEvent<Payload>() {
  const listeners = new Set<(payload: Payload) => void>();
  return {
    emit(payload: Payload): void {
      for (const listener of [...listeners]) listener(payload);
    },
    /** Answers how to stop listening. */
    listen(listener: (payload: Payload) => void): () => void {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
