/*
 * Draws a ring-shaped gauge with a dot on the ring and a star below for each grade threshold.
 * Grades are turned into angles along the ring, and the arcs and dots share that conversion, so a
 * dot sits exactly where the filled arc ends at its grade. The geometry is in fixed drawing units,
 * which the view box scales to the measured size.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { brandColors, Circle, Path, Svg } from '@/ui';
import { getSvgEllipseArcPath, toRadians } from './arcs';

/** Center and radius of the ring in a drawing of 300 × 300. */
const center = 150;
/**
 * Leaves 16 units to the edge of the drawing, enough for half the stroke (4) and for the dots (6).
 */
const radius = 134;
/** Angles in degrees. The ring is open at the bottom, where the stars are. */
const startAngle = 135;
/**
 * From 135° the ring runs clockwise through the top to 405°, which is 45°, and leaves a gap of 90°
 * centered on the bottom.
 */
const fullSweep = 270;
/**
 * Each entry yields one dot and one star, and its grade is their React key, so grades must be
 * unique. The star angles stay between 45 and 135, the extent of the gap.
 */
const thresholds = [
  { grade: 70, starAngle: 65 },
  { grade: 80, starAngle: 90 },
  { grade: 90, starAngle: 115 },
];
const highlightColor = '#1CE0FF';
const white = brandColors.contentOnColor;

/**
 * Gives the sweep from the start of the ring, not an absolute angle: a grade of 70 becomes 189°,
 * in radians.
 */
const toAngle = (grade: number) => toRadians((fullSweep * grade) / 100);

/**
 * Has no fill because it inherits the zero fill opacity of the Svg element, which Dot and
 * GradeStar override.
 */
const Arc = ({ grade, opacity }: { grade: number; opacity: number }) => (
  <Path
    d={getSvgEllipseArcPath(center, center, radius, radius, toRadians(startAngle), toAngle(grade), 0)}
    stroke={white}
    strokeOpacity={opacity}
    strokeWidth={8}
    strokeLinecap="round"
  />
);

function Dot({ grade, isHighlighted }: { grade: number; isHighlighted: boolean }) {
  // A grade of 80 lies at 135° + 216° = 351°, just above three o'clock, because y grows downwards
  // in SVG.
  const angle = toRadians(startAngle) + toAngle(grade);
  return (
    <Circle
      cx={center + radius * Math.cos(angle)}
      cy={center + radius * Math.sin(angle)}
      r={6}
      fill={highlightColor}
      fillOpacity={isHighlighted ? 1 : 0}
      stroke={white}
    />
  );
}

/** A star in the gap of the ring. `angle` runs counterclockwise from the left, so the first star is on the left. */
function GradeStar({ angle, isHighlighted }: { angle: number; isHighlighted: boolean }) {
  // The star is 38 units wide and 36 high, so the offsets of 20 put it around its point on the
  // circle. The middle star starts at y = 264 and its lowest tips touch 300, the edge of the
  // drawing.
  const x = center - radius * Math.cos(toRadians(angle)) - 20;
  const y = center + radius * Math.sin(toRadians(angle)) - 20;
  return (
    <Path
      d={`M${x + 20} ${y}l5.6 12.3 13.4 1.5-10 9.1 2.8 13.1-11.8-6.6-11.8 6.6 2.8-13.1-10-9.1 13.4-1.5z`}
      fill={isHighlighted ? highlightColor : white}
      fillOpacity={isHighlighted ? 1 : 0.2}
    />
  );
}

/** Gauge for the final grade. Fills the available space and shows its children in the middle. */
export function FinalGradeView({ finalGrade, children }: { finalGrade: number; children: ReactNode }) {
  // Stays 0 until the first layout, and the drawing is left out until then. The shorter side is
  // used so that the ring fits.
  const [size, setSize] = useState(0);
  // Reaching a threshold is enough: 80 gives two stars, 79 gives one.
  const starCount = thresholds.filter(({ grade }) => finalGrade >= grade).length;
  return (
    <View
      style={styles.container}
      onLayout={({ nativeEvent: { layout } }) => setSize(Math.min(layout.width, layout.height))}
    >
      <View
        role="img"
        aria-label={translate('practice.stars', { stars: starCount, total: thresholds.length })}
        style={styles.drawing}
      >
        {size > 0 && (
          <Svg width={size} height={size} viewBox="0 0 300 300" fillOpacity={0}>
            <Arc grade={100} opacity={0.2} />
            {finalGrade > 0 && <Arc grade={finalGrade} opacity={1} />}
            {thresholds.map(({ grade }) => (
              <Dot key={grade} grade={grade} isHighlighted={finalGrade >= grade} />
            ))}
            {thresholds.map(({ grade, starAngle }) => (
              <GradeStar key={grade} angle={starAngle} isHighlighted={finalGrade >= grade} />
            ))}
          </Svg>
        )}
      </View>
      {children}
    </View>
  );
}

const centered = { alignItems: 'center', justifyContent: 'center' } as const;
const styles = StyleSheet.create({
  container: { ...centered, flex: 1, alignSelf: 'stretch' },
  drawing: { ...centered, ...StyleSheet.absoluteFill },
});
