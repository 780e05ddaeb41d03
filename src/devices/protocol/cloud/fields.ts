import { isRecord } from '@/base/isRecord';
import type { Fields } from '../types';

/** Returns the value if it is an object, otherwise an empty one. Appliances may send values of the wrong type. */
export const asFields = (value: unknown): Fields => (isRecord(value) ? value : {});
export const asList = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);

export const pick = (source: Fields, names: readonly string[]): Fields =>
  omitUndefined(Object.fromEntries(names.map((name) => [name, source[name]])));

export const omit = (source: Fields, names: readonly string[]): Fields =>
  Object.fromEntries(Object.entries(source).filter(([name]) => !names.includes(name)));

export const omitUndefined = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

/**
 * Returns the groups without undefined fields. Leaves out groups that are then empty, because an empty group would
 * delete the stored one.
 */
export const omitEmptyGroups = (named: Record<string, Fields>): Fields =>
  Object.fromEntries(
    Object.entries(named)
      .map(([name, fields]) => [name, omitUndefined(fields)] as const)
      .filter(([, fields]) => Object.keys(fields).length > 0),
  );
