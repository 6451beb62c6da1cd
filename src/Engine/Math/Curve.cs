namespace Pavuro.Engine;

/// <summary>
/// A value over time, interpolated between keys. Outside the keys' range it keeps the value of the first or last key, or repeats.
/// </summary>
public sealed class Curve
{
    CurveKey[] keys = [];
    int lastFound;

    public Curve(params CurveKey[] keys) => Keys = keys;

    /// <summary>Sorted by time. Assign a new array to change them.</summary>
    public CurveKey[] Keys
    {
        get => keys;
        set => keys = [.. value.OrderBy(key => key.Time)];
    }

    public bool Loops { get; set; }

    public float FirstTime => keys.Length == 0 ? 0 : keys[0].Time;

    public float LastTime => keys.Length == 0 ? 0 : keys[^1].Time;

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    /// <summary>Straight lines between the points.</summary>
    public static Curve Linear(params (float Time, float Value)[] points)
    {
        return Through(points, i => (Slope(points, i - 1), Slope(points, i)));
    }

    /// <summary>A smooth curve through the points. It is flat at both ends and at turning points, so it never overshoots.</summary>
    public static Curve Smooth(params (float Time, float Value)[] points)
    {
        return Through(points, i =>
        {
            float before = Slope(points, i - 1), after = Slope(points, i);
            float slope = i == 0 || i == points.Length - 1 || before * after <= 0 ? 0 : 2 * before * after / (before + after);
            return (slope, slope);
        });
    }

    public float Evaluate(float time)
    {
        var points = keys;
        if (points.Length == 0)
            return 0;
        float first = points[0].Time, last = points[^1].Time;
        if (Loops && last > first && (time < first || time > last))
        {
            time = (time - first) % (last - first);
            time += time < 0 ? last : first;
        }
        if (!(time > first))
            return points[0].Value;
        if (time >= last)
            return points[^1].Value;
        // Most calls are close to the previous one.
        int i = lastFound;
        if (i + 1 >= points.Length || points[i].Time > time || points[i + 1].Time <= time)
        {
            for (i = 0; points[i + 1].Time <= time;)
                i++;
            lastFound = i;
        }
        ref readonly var a = ref points[i];
        ref readonly var b = ref points[i + 1];
        if (!float.IsFinite(a.SlopeOut) || !float.IsFinite(b.SlopeIn))
            return a.Value;
        float length = b.Time - a.Time, t = (time - a.Time) / length, rest = 1 - t;
        return rest * rest * ((1 + 2 * t) * a.Value + t * length * a.SlopeOut)
            + t * t * ((1 + 2 * rest) * b.Value - rest * length * b.SlopeIn);
    }

    static Curve Through((float Time, float Value)[] points, Func<int, (float In, float Out)> slopes)
    {
        var keys = new CurveKey[points.Length];
        for (int i = 0; i < keys.Length; i++)
            keys[i] = new(points[i].Time, points[i].Value, slopes(i).In, slopes(i).Out);
        return new(keys);
    }

    static float Slope((float Time, float Value)[] points, int from)
    {
        if (from < 0 || from + 1 >= points.Length)
            return 0;
        float length = points[from + 1].Time - points[from].Time;
        return length <= 0 ? 0 : (points[from + 1].Value - points[from].Value) / length;
    }
}

/// <summary>A point of a curve, with the slopes before and after it. An infinite slope makes a step.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn, float SlopeOut)
{
    public CurveKey(float time, float value) : this(time, value, 0, 0) { }
}
