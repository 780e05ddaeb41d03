/** What the assistant says, one thing after the other. */
export type AgentStreamEvent =
  | { type: 'progress'; step: string }
  /** Belongs to the recipe that follows. */
  | { type: 'transcript'; text: string }
  /** A recipe document, which may carry the notes it was made from as `extractor_output`. */
  | { type: 'recipe'; data: unknown }
  | { type: 'message'; content: string };

export interface ProgressStep {
  label: string;
  /** In ms, as all times here. */
  startedAt: number;
}

/** One entry of the conversation. */
export interface AgentChatMessage {
  id: string;
  role: 'user' | 'agent';
  type: 'text' | 'progress' | 'recipe';
  /** The text; of progress its latest step, of a recipe its document as JSON. */
  content: string;
  /** Of a recipe. */
  transcriptContent?: string;
  /** Nothing has come yet. */
  isStreaming?: boolean;
  progressSteps?: readonly ProgressStep[];
  progressStartedAt?: number;
  /** Absent while the assistant is at work. */
  progressCompletedAt?: number;
}
