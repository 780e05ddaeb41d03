export const iconSizeMap = { small: 16, medium: 24, large: 32 } as const;

export const titleVariantMap = { small: 'subheadline', medium: 'subheadline', large: 'body' } as const;

export type ListItemSize = keyof typeof iconSizeMap;
