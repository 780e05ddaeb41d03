import { type Context, memo, type PropsWithChildren, useEffect, useState } from 'react';

interface FollowerProps<Value> {
  id: string;
  useValue: (id: string) => Value;
  onChange: (value: Value) => void;
}

const Follower = memo(function Follower<Value>({ id, useValue, onChange }: FollowerProps<Value>) {
  const value = useValue(id);
  useEffect(() => onChange(value));
  return null;
}) as <Value>(props: FollowerProps<Value>) => null;

export interface LateProps {
  id: string;
  /** To ask for more before would hold the page up. */
  isPageSeen: boolean;
}

interface LateProviderProps<Value> extends LateProps {
  context: Context<Value>;
  /** Answers at once. */
  readFirst: (id: string) => Value;
  /** Takes over when the page is seen. */
  useValue: (id: string) => Value;
}

/** Gives the views of a page what takes time to ask for. Only those that read it are drawn anew when it comes. */
export function LateProvider<Value>({
  context: Provider,
  readFirst,
  useValue,
  id,
  isPageSeen,
  children,
}: PropsWithChildren<LateProviderProps<Value>>) {
  const [value, setValue] = useState(() => readFirst(id));
  return (
    <Provider value={value}>
      {children}
      {isPageSeen && <Follower id={id} useValue={useValue} onChange={setValue} />}
    </Provider>
  );
}
