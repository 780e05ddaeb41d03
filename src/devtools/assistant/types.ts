export type AgentStreamEvent =
  | { type: 'progress'; step: string }
  /** Transcript of a video. It belongs to the recipes that follow in the same answer. */
  | { type: 'transcript'; text: string }
  /**
   * `data` is a recipe document. Its member `extractor_output` may contain the notes from which the recipe was made.
   */
  | { type: 'recipe'; data: unknown }
  | { type: 'message'; content: string };

export interface ProgressStep {
  label: string;
  /** Time in ms, like all times in this file. */
  startedAt: number;
}

export interface AgentChatMessage {
  id: string;
  role: 'user' | 'agent';
  type: 'text' | 'progress' | 'recipe';
  /** Depends on `type`: the text, the latest progress step, or the recipe document as JSON. */
  content: string;
  /** Transcript of the video from which the recipe was made. */
  transcriptContent?: string;
  /** True until the first event of an answer arrives. */
  isStreaming?: boolean;
  progressSteps?: readonly ProgressStep[];
  progressStartedAt?: number;
  /** Undefined while the assistant is working. */
  progressCompletedAt?: number;
}
