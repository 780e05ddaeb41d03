import type { TypePolicies, TypePolicy } from '@apollo/client';

function guard(policy: TypePolicy): TypePolicy {
  const { keyFields } = policy;
  if (!Array.isArray(keyFields)) return policy;
  return {
    ...policy,
    keyFields: (object) =>
      keyFields.every((field) => object[String(field)] !== undefined) ? keyFields : false,
  };
}

/** An object that arrives without its key stays inside its parent; the cache would raise an error. */
export function addKeyFieldUndefinedGuard(policies: TypePolicies): TypePolicies {
  return Object.fromEntries(Object.entries(policies).map(([type, policy]) => [type, guard(policy)]));
}
