/*
 * Draws a star icon in a given color, and lists the possible ratings.
 */
import { AssetIcon, type BrandColorName, brandColors } from '@/ui';

export const starValues = [1, 2, 3, 4, 5];

export const Star = ({ size, color }: { size: number; color: BrandColorName }) => (
  <AssetIcon type="ic_star_filled_2" width={size} height={size} tint={brandColors[color]} />
);
