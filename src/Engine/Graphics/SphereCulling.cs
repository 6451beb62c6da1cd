using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Pavuro.Engine;

/// <summary>
/// Checks for thousands of spheres whether a camera sees them or their shadows, and how far away they are. This happens once per frame,
/// before drawing. The owner can change positions and sizes in <see cref="Spheres"/> at any time.
/// </summary>
public sealed class SphereCulling : IDisposable
{
    const int Seen = 1 << 8, Stale = 1 << 9, BandBits = 0xff, NeverReported = -1;

    /// <summary>The maximum distance from an object's center to its shadow.</summary>
    const float MaxShadowDistance = 15;

    static readonly List<SphereCulling> all = [];

    Sphere[] spheres = [];
    int[] reported = [], found = [];
    float[] distances = [];
    int count;

    public SphereCulling() => all.Add(this);

    /// <summary>Called once for every new sphere, and then whenever its state has changed. Handlers may add and remove spheres.</summary>
    public event Action<SphereChange>? Changed;

    /// <summary>Without a camera, nothing is reported.</summary>
    public Camera? Camera { get; set; }

    /// <summary>The position from which the distances to the spheres' centers are measured. By default, the camera's position.</summary>
    public Transform? Reference { get; set; }

    /// <summary>A second position from which distances are measured. The shorter distance counts.</summary>
    public Transform? SecondReference { get; set; }

    /// <summary>
    /// The ends of the distance bands, in ascending order. Spheres nearer than the first value are in band 0, and those beyond the last
    /// value in the band after it.
    /// </summary>
    public float[] Distances
    {
        get => distances;
        set => distances = value.Length <= 16 ? [.. value] : throw new ArgumentException("There are at most 16 bands.");
    }

    /// <summary>Shared with the owner. Assigning a larger array keeps the state of all spheres.</summary>
    public Sphere[] Spheres
    {
        get => spheres;
        set
        {
            spheres = value;
            Array.Resize(ref reported, value.Length);
            Array.Resize(ref found, value.Length);
            count = Math.Min(count, value.Length);
        }
    }

    /// <summary>The number of spheres in use, from the start of the array. Reducing it discards the state of the others.</summary>
    public int Count
    {
        get => count;
        set
        {
            ArgumentOutOfRangeException.ThrowIfGreaterThan(value, spheres.Length);
            if (value > count)
            {
                reported.AsSpan(count, value - count).Fill(NeverReported);
                found.AsSpan(count, value - count).Fill(NeverReported);
            }
            count = value;
        }
    }

    public bool IsVisible(int index) => reported[index] != NeverReported && (reported[index] & Seen) != 0;

    public int GetBand(int index) => reported[index] == NeverReported ? distances.Length : reported[index] & BandBits;

    /// <summary>Reports the sphere once more although it hasn't changed, because the handler now needs it for something else.</summary>
    public void TellAgain(int index) => reported[index] |= Stale;

    /// <summary>Moves the last sphere and its state into the gap.</summary>
    public void RemoveAt(int index)
    {
        int last = count - 1;
        spheres[index] = spheres[last];
        reported[index] = reported[last];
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

    /// <summary>Immediately checks all spheres and reports changes.</summary>
    public void Update()
    {
        if (Camera == null || count == 0)
            return;
        var frustum = new Frustum(Camera.View * Camera.Projection);
        // The shadow of an object may be visible even if the object isn't.
        if (Camera.Shadows && Atmosphere.Shadows && Light.FindFar().Sun is { ShadowStrength: > 0 } sun)
            frustum = frustum.WidenedBy(sun.Transform.Forward * MaxShadowDistance);
        var from = Reference?.Position ?? Camera.Transform.Position;
        Find(frustum, from, SecondReference?.Position ?? from);
        for (int i = 0; i < count; i++)
        {
            // A handler may put another sphere at this index, so repeat this until nothing has changed.
            while (i < count && found[i] != reported[i])
                Report(i);
        }
    }

    void Report(int index)
    {
        int before = reported[index], now = found[index];
        reported[index] = now;
        bool known = before != NeverReported;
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
        // Processes whole groups of four. Values beyond the count are overwritten when they are needed.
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

/// <summary>A sphere has become visible or invisible, or has moved to another distance band.</summary>
public readonly record struct SphereChange(int Index, bool IsVisible, bool WasVisible, int Band, int PreviousBand)
{
    public bool HasBecomeVisible => IsVisible && !WasVisible;

    public bool HasBecomeInvisible => !IsVisible && WasVisible;
}
