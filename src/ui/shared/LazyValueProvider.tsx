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

export interface LazyValueProps {
  id: string;
  /**
   * Whether the page has been painted. The value is only requested after that, because a request would delay the page.
   */
  isPagePainted: boolean;
}

interface LazyValueProviderProps<Value> extends LazyValueProps {
  context: Context<Value>;
  /** Returns the value to show until the request has ended, for example the stored one. */
  getInitialValue: (id: string) => Value;
  /** Hook that requests the value. Used only once the page has been painted. */
  useValue: (id: string) => Value;
}

/**
 * Provides a page's views with a value that takes time to load. Only views that read the value render again when it
 * arrives.
 */
export function LazyValueProvider<Value>({
  context: Provider,
  getInitialValue,
  useValue,
  id,
  isPagePainted,
  children,
}: PropsWithChildren<LazyValueProviderProps<Value>>) {
  const [value, setValue] = useState(() => getInitialValue(id));
  return (
    <Provider value={value}>
      {children}
      {isPagePainted && <Follower id={id} useValue={useValue} onChange={setValue} />}
    </Provider>
  );
}
