using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Engine;

/// <summary>
/// Tells for thousands of spheres whether a camera sees them or their shadows, and how far away they are, once a frame before drawing.
/// The owner writes places and sizes into <see cref="Spheres"/> whenever it likes.
/// </summary>
public sealed class SphereCulling : IDisposable
{
    const int Seen = 1 << 8, Stale = 1 << 9, BandBits = 0xff, NeverTold = -1;

    /// <summary>From the middle of a thing to where its shadow falls.</summary>
    const float LongestShadow = 15;

    static readonly List<SphereCulling> all = [];

    Sphere[] spheres = [];
    int[] told = [], found = [];
    float[] distances = [];
    int count;

    public SphereCulling() => all.Add(this);

    /// <summary>
    /// Called for every sphere once after it was added, and then when something about it changed. Handlers may add and remove.
    /// </summary>
    public event Action<SphereChange>? Changed;

    /// <summary>Without one nothing is reported.</summary>
    public Camera? Camera { get; set; }

    /// <summary>Distances are measured from here to the spheres' centres; none: from the camera.</summary>
    public Transform? Reference { get; set; }

    /// <summary>Another place from which distances are measured: the shorter one counts.</summary>
    public Transform? SecondReference { get; set; }

    /// <summary>
    /// Where the bands end, ascending: a sphere nearer than the first is in band 0, one beyond the last in the band after it.
    /// </summary>
    public float[] Distances
    {
        get => distances;
        set => distances = value.Length <= 16 ? [.. value] : throw new ArgumentException("There are at most 16 bands.");
    }

    /// <summary>Shared with the owner. A larger array takes the place of a smaller one with everything kept.</summary>
    public Sphere[] Spheres
    {
        get => spheres;
        set
        {
            spheres = value;
            Array.Resize(ref told, value.Length);
            Array.Resize(ref found, value.Length);
            count = Math.Min(count, value.Length);
        }
    }

    /// <summary>How many spheres from the array's start are in use. What leaves by shrinking is forgotten.</summary>
    public int Count
    {
        get => count;
        set
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThan(value, spheres.Length);
            if (value > count)
            {
                told.AsSpan(count, value - count).Fill(NeverTold);
                found.AsSpan(count, value - count).Fill(NeverTold);
            }
            count = value;
        }
    }

    public bool IsVisible(int index) => told[index] != NeverTold && (told[index] & Seen) != 0;

    public int GetBand(int index) => told[index] == NeverTold ? distances.Length : told[index] & BandBits;

    /// <summary>Whoever is told makes something else of it now: it is reported once more, though nothing about it has changed.</summary>
    public void TellAgain(int index) => told[index] |= Stale;

    /// <summary>Moves the last sphere, with all that is known about it, into the gap.</summary>
    public void RemoveAt(int index)
    {
        int last = count - 1;
        spheres[index] = spheres[last];
        told[index] = told[last];
        found[index] = found[last];
        Count = last;
    }

    public void Dispose()
    {
        all.Remove(this);
        Changed = null;
    }

    internal static void UpdateAll()
    {
        for (int i = all.Count - 1; i >= 0; i--)
            all[i].Update();
    }

    /// <summary>Looks at all spheres now, and reports.</summary>
    public void Update()
    {
        if (Camera == null || count == 0)
            return;
        var frustum = new Frustum(Camera.View * Camera.Projection);
        // Who turns away from a thing still sees its shadow.
        if (Camera.Shadows && Atmosphere.Shadows && Light.FindFar().Sun is { Shade: > 0 } sun)
            frustum = frustum.WidenedBy(sun.Transform.Forward * LongestShadow);
        var from = Reference?.Position ?? Camera.Transform.Position;
        Find(frustum, from, SecondReference?.Position ?? from);
        for (int i = 0; i < count; i++)
        {
            // A handler may put another sphere into this place: look until there is nothing new.
            while (i < count && found[i] != told[i])
                Report(i);
        }
    }

    void Report(int index)
    {
        int before = told[index], now = found[index];
        told[index] = now;
        bool known = before != NeverTold;
        var change = new SphereChange(index, (now & Seen) != 0, known && (before & Seen) != 0, now & BandBits,
            known ? before & BandBits : distances.Length);
        try
        {
            Changed?.Invoke(change);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    void Find(in Frustum frustum, Vector3 from, Vector3 orFrom)
    {
        // Whole groups of four; what lies beyond the count is overwritten when it comes into use.
        int i = 0, end = Math.Min(count + 3 & ~3, spheres.Length & ~3);
        Span<Vector128<float>> limits = stackalloc Vector128<float>[distances.Length];
        for (int band = 0; band < limits.Length; band++)
            limits[band] = Vector128.Create(distances[band] * distances[band]);
        ref float source = ref Unsafe.As<Sphere, float>(ref MemoryMarshal.GetArrayDataReference(spheres));
        ref int target = ref MemoryMarshal.GetArrayDataReference(found);
        for (; i < end; i += 4)
        {
            Frustum.Transpose(ref source, i, out var x, out var y, out var z, out var radius);
            var state = frustum.TestFour(x, y, z, radius) & Vector128.Create(Seen);
            var squared = Vector128.Min(SquaredDistance(x, y, z, from), SquaredDistance(x, y, z, orFrom));
            foreach (var limit in limits)
                state -= Vector128.GreaterThanOrEqual(squared, limit).AsInt32();
            state.StoreUnsafe(ref target, (nuint)i);
        }
        for (; i < count; i++)
        {
            var sphere = spheres[i];
            float squared = MathF.Min(Vector3.DistanceSquared(sphere.Center, from), Vector3.DistanceSquared(sphere.Center, orFrom));
            int band = 0;
            while (band < distances.Length && squared >= distances[band] * distances[band])
                band++;
            found[i] = band | (frustum.Sees(new(sphere.Center, sphere.Radius)) ? Seen : 0);
        }

        static Vector128<float> SquaredDistance(Vector128<float> x, Vector128<float> y, Vector128<float> z, Vector3 from)
        {
            x -= Vector128.Create(from.X);
            y -= Vector128.Create(from.Y);
            z -= Vector128.Create(from.Z);
            return x * x + y * y + z * z;
        }
    }
}

[StructLayout(LayoutKind.Sequential)]
public struct Sphere(Vector3 center, float radius)
{
    public Vector3 Center = center;
    public float Radius = radius;
}

/// <summary>A sphere came into view or left it, or got nearer or farther by a band.</summary>
public readonly record struct SphereChange(int Index, bool IsVisible, bool WasVisible, int Band, int PreviousBand)
{
    public bool HasBecomeVisible => IsVisible && !WasVisible;

    public bool HasBecomeInvisible => !IsVisible && WasVisible;
}
