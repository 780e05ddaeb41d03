import { isRecord } from '@/base/isRecord';
import type { Fields } from '../types';

/** Appliances may send anything; what isn't what it should be counts as absent. */
export const asFields = (value: unknown): Fields => (isRecord(value) ? value : {});
export const asList = (value: unknown): Fields[] => (Array.isArray(value) ? value.filter(isRecord) : []);

/** The named fields that have a value. */
export const pick = (source: Fields, names: readonly string[]): Fields =>
  withoutGaps(Object.fromEntries(names.map((name) => [name, source[name]])));

export const omit = (source: Fields, names: readonly string[]): Fields =>
  Object.fromEntries(Object.entries(source).filter(([name]) => !names.includes(name)));

export const withoutGaps = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined));

/**
 * Groups of an appliance's record. One without fields is left out: in a report it would mean that the appliance
 * has none, and empty the stored group.
 */
export const groups = (named: Record<string, Fields>): Fields =>
  Object.fromEntries(
    Object.entries(named)
      .map(([name, fields]) => [name, withoutGaps(fields)] as const)
      .filter(([, fields]) => Object.keys(fields).length > 0),
  );
