using System.Buffers;
using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Queries for all active colliders, at their current positions. Layer masks have one bit per layer. Results are in no particular order.
/// If the caller provides a buffer, they are written there, as many as fit, and the count is returned. That allocates nothing.
/// </summary>
public static class Colliders
{
    public const int AllLayers = -1;

    static readonly BoxTree tree = new();
    static readonly Stack<int> freeNumbers = new();
    static Item[] all = new Item[256];
    static Collider[] waiting = new Collider[256];
    static int used, waitingCount;

    /// <summary>All hits along a ray, which may be infinitely long. Colliders that contain the origin aren't reported.</summary>
    public static int RayCast(Ray ray, float length, int layers, Span<RayHit> hits, bool triggers = true)
    {
        Refresh();
        var cast = new RayVisitor(ray, length, layers, hits, triggers);
        tree.Ray(ray.Origin, ray.Direction, ref length, default, ref cast);
        return cast.Count;
    }

    /// <summary>All colliders that a moving sphere hits. Those that it touches at the start have the distance 0.</summary>
    public static int SphereCast(Ray ray, float radius, float length, int layers, Span<RayHit> hits, bool triggers = true)
    {
        Refresh();
        var cast = new SphereVisitor(ray, radius, length, layers, hits, triggers);
        tree.Ray(ray.Origin, ray.Direction, ref length, new(radius), ref cast);
        return cast.Count;
    }

    /// <summary>Colliders that touch a sphere. With radius 0, those that contain the point.</summary>
    public static int OverlapSphere(Vector3 center, float radius, int layers, Span<Collider> found, bool triggers = true)
    {
        Refresh();
        var overlap = new OverlapVisitor(center, radius, layers, found, triggers);
        tree.Box(center - new Vector3(radius), center + new Vector3(radius), ref overlap);
        return overlap.Count;
    }

    /// <summary>All colliders in a sphere, however many there are. The array isn't reused, so callers can start other queries.</summary>
    public static Collider[] OverlapSphere(Vector3 center, float radius, int layers)
    {
        for (int size = 128; ; size *= 2)
        {
            // NPCs search in every frame, mostly without finding anything.
            var buffer = ArrayPool<Collider>.Shared.Rent(size);
            int count = OverlapSphere(center, radius, layers, buffer);
            var found = buffer[..count];
            ArrayPool<Collider>.Shared.Return(buffer, clearArray: true);
            if (count < buffer.Length)
                return found;
        }
    }

    public static int OverlapBox(Bounds box, int layers, Span<Collider> found, bool triggers = true)
    {
        Refresh();
        var overlap = new BoxVisitor(box, layers, found, triggers);
        tree.Box(box.Min, box.Max, ref overlap);
        return overlap.Count;
    }

    /// <summary>
    /// Visits colliders whose boxes a moving box touches, for visitors that know the exact shapes themselves. The extents may be 0 and the
    /// length infinite. Visitors that search for the nearest collider reduce the length with each hit.
    /// </summary>
    public static void VisitAlong<T>(in Ray ray, Vector3 extents, ref float length, int layers, ref T visitor)
        where T : struct, IColliderVisitor
    {
        Refresh();
        var filter = new Filter<T>(layers, ref visitor);
        tree.Ray(ray.Origin, ray.Direction, ref length, extents, ref filter);
    }

    /// <summary>Visits colliders whose boxes touch the given one.</summary>
    public static void VisitNear<T>(Bounds box, int layers, ref T visitor) where T : struct, IColliderVisitor
    {
        Refresh();
        var filter = new Filter<T>(layers, ref visitor);
        tree.Box(box.Min, box.Max, ref filter);
    }

    /// <summary>Tests a moving sphere against a single collider on any layer. Returns false if they already touch at the start.</summary>
    public static bool SphereCast(Collider collider, Ray ray, float radius, float length, out RayHit hit)
    {
        hit = default;
        collider.Settle();
        if (collider.Touches(ray.Origin, radius) || !collider.Cast(ray, radius, length, ref hit))
            return false;
        hit.Collider = collider;
        return true;
    }

    /// <summary>Tests a ray against a single collider on any layer, even if its object is inactive.</summary>
    public static bool RayCast(Collider collider, Ray ray, float length, out RayHit hit)
    {
        hit = default;
        collider.Settle();
        if (collider.Touches(ray.Origin, 0) || !collider.Cast(ray, 0, length, ref hit))
            return false;
        hit.Collider = collider;
        return true;
    }

    internal static void Add(Collider collider)
    {
        collider.Number = freeNumbers.TryPop(out int number) ? number : used++;
        if (collider.Number == all.Length)
            Array.Resize(ref all, used * 2);
        all[collider.Number].Collider = collider;
        Describe(collider);
        Changed(collider);
    }

    internal static void Remove(Collider collider)
    {
        if (collider.Number < 0)
            return;
        if (collider.IsIndexed)
            tree.Remove(collider.Number);
        collider.IsIndexed = false;
        all[collider.Number] = default;
        freeNumbers.Push(collider.Number);
        collider.Number = -1;
    }

    /// <summary>Must be called when the layer or the meaning has changed.</summary>
    internal static void Describe(Collider collider)
    {
        if (collider.Number >= 0)
            (all[collider.Number].Layer, all[collider.Number].Meaning) = (collider.Object.Layer, collider.Meaning);
    }

    /// <summary>Must be called when the position or shape has changed. The index is updated before the next query.</summary>
    internal static void Changed(Collider collider)
    {
        if (collider.IsWaiting || collider.Number < 0)
            return;
        collider.IsWaiting = true;
        if (waitingCount == waiting.Length)
            Array.Resize(ref waiting, waitingCount * 2);
        waiting[waitingCount++] = collider;
    }

    internal static void Refresh()
    {
        if (waitingCount > 0)
            UpdateIndex();
    }

    static void UpdateIndex()
    {
        for (int i = 0; i < waitingCount; i++)
        {
            var collider = waiting[i];
            waiting[i] = null!;
            collider.IsWaiting = false;
            if (collider.Number < 0)
                continue;
            Contacts.Join(collider);
            var box = collider.Bounds;
            var (min, max) = (box.Min, box.Max);
            // An object at infinity can't be hit, and would make its neighbors' boxes infinite.
            bool isFinite = float.IsFinite(Vector3.Dot(min, max));
            if (collider.IsIndexed && isFinite)
                tree.Move(collider.Number, min, max);
            else if (isFinite)
                tree.Insert(collider.Number, min, max);
            else if (collider.IsIndexed)
                tree.Remove(collider.Number);
            collider.IsIndexed = isFinite;
        }
        waitingCount = 0;
    }

    /// <summary>Visits active colliders whose boxes touch the given one.</summary>
    internal static void Near<T>(Bounds box, ref T visitor) where T : BoxTree.IVisitor, allows ref struct
    {
        Refresh();
        tree.Box(box.Min, box.Max, ref visitor);
    }

    internal static Collider ByNumber(int number) => all[number].Collider!;

    static bool IsAskedFor(int number, int layers, bool triggers, out Collider collider)
    {
        ref readonly var item = ref all[number];
        collider = item.Collider!;
        return (layers >> item.Layer & 1) != 0 && (triggers || !collider.IsTrigger);
    }

    /// <summary>The data that searches need for every collider they find, stored side by side.</summary>
    struct Item
    {
        public Collider? Collider;
        public object? Meaning;
        public int Layer;
    }

    ref struct Filter<T>(int layers, ref T visitor) : BoxTree.IVisitor where T : struct, IColliderVisitor
    {
        readonly ref T visitor = ref visitor;

        public bool Visit(int item)
        {
            ref readonly var found = ref all[item];
            return (layers >> found.Layer & 1) == 0 || visitor.Visit(found.Collider!, found.Meaning);
        }
    }

    ref struct RayVisitor(Ray ray, float length, int layers, Span<RayHit> hits, bool triggers) : BoxTree.IVisitor
    {
        readonly Span<RayHit> hits = hits;

        internal int Count;

        public bool Visit(int item)
        {
            if (!IsAskedFor(item, layers, triggers, out var collider))
                return true;
            if (Count == hits.Length)
                return false;
            ref var hit = ref hits[Count];
            if (!collider.Cast(ray, 0, length, ref hit) || collider.Touches(ray.Origin, 0))
                return true;
            hit.Collider = collider;
            Count++;
            return true;
        }
    }

    ref struct SphereVisitor(Ray ray, float radius, float length, int layers, Span<RayHit> hits, bool triggers) : BoxTree.IVisitor
    {
        readonly Span<RayHit> hits = hits;

        internal int Count;

        public bool Visit(int item)
        {
            if (!IsAskedFor(item, layers, triggers, out var collider))
                return true;
            if (Count == hits.Length)
                return false;
            ref var hit = ref hits[Count];
            if (collider.Touches(ray.Origin, radius))
                hit = new() { Point = ray.Origin, Normal = -ray.Direction };
            else if (collider.Cast(ray, radius, length, ref hit))
                hit.Distance = MathF.Max(hit.Distance, float.Epsilon);
            else
                return true;
            hit.Collider = collider;
            Count++;
            return true;
        }
    }

    ref struct OverlapVisitor(Vector3 center, float radius, int layers, Span<Collider> found, bool triggers) : BoxTree.IVisitor
    {
        readonly Span<Collider> found = found;

        internal int Count;

        public bool Visit(int item)
        {
            if (!IsAskedFor(item, layers, triggers, out var collider) || !collider.Touches(center, radius))
                return true;
            if (Count == found.Length)
                return false;
            found[Count++] = collider;
            return true;
        }
    }

    ref struct BoxVisitor(Bounds box, int layers, Span<Collider> found, bool triggers) : BoxTree.IVisitor
    {
        readonly Span<Collider> found = found;
        readonly Solid solid = Solid.Box(box, Matrix4x4.Identity);

        internal int Count;

        public bool Visit(int item)
        {
            if (!IsAskedFor(item, layers, triggers, out var collider) || !collider.Touches(solid))
                return true;
            if (Count == found.Length)
                return false;
            found[Count++] = collider;
            return true;
        }
    }
}

/// <summary>
/// The point where a ray or a moving sphere hit a collider. The distance is exactly 0 if the sphere overlaps with it at the start.
/// </summary>
public struct RayHit
{
    public Vector3 Point, Normal;
    public float Distance;
    public Collider Collider;
}

/// <summary>Receives the colliders that a search finds, in no particular order.</summary>
public interface IColliderVisitor
{
    /// <summary>Returns false to end the search.</summary>
    /// <param name="meaning">The collider's <see cref="Collider.Meaning"/>, which is faster to read here.</param>
    bool Visit(Collider collider, object? meaning);
}
