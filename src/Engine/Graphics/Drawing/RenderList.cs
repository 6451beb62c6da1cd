using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// All enabled renderers in flat arrays, so that culling reads little memory. A renderer's row is only updated after something about it has
/// changed.
/// </summary>
static class RenderList
{
    static Renderer?[] owners = new Renderer?[1024];
    static Mesh?[] meshes = new Mesh?[1024];
    static int[] meshVersions = new int[1024];
    static Vector4[] spheres = new Vector4[1024];
    static Vector3[] extents = new Vector3[1024];
    static Vector4[] rows = new Vector4[1024 * 3];
    static int[] layers = new int[1024];
    static RenderFlags[] flags = new RenderFlags[1024];
    static int[] changedAt = new int[1024], seenAt = new int[1024];
    static Material?[]?[] looks = new Material?[]?[1024];
    static Renderer[] changed = new Renderer[1024];
    static readonly List<DynamicRenderer> dynamic = [];
    const int JustCame = int.MinValue / 2;

    /// <summary>Frames after the last change before an object counts as stationary.</summary>
    const int Restless = 8;

    static int changedCount, stillVersion, stillAsked;
    static volatile bool meshesChanged;

    internal static int Count { get; private set; }

    internal static ReadOnlySpan<Vector4> Spheres => spheres.AsSpan(0, Count);

    /// <summary>Half the size of each renderer's box, which is centered on its sphere.</summary>
    internal static ReadOnlySpan<Vector3> Extents => extents.AsSpan(0, Count);

    /// <summary>One bit for the layer.</summary>
    internal static int[] Layers => layers;

    internal static RenderFlags[] Flags => flags;

    /// <summary>Whether a renderer hasn't changed for some frames, and so probably won't soon.</summary>
    internal static bool IsStill(int slot) => Time.Frame - changedAt[slot] > Restless && (flags[slot] & RenderFlags.Skinned) == 0;

    /// <summary>
    /// Incremented when a stationary object that casts a shadow moves, appears, disappears or changes, and when an object becomes
    /// stationary.
    /// </summary>
    internal static int FindStillVersion()
    {
        // Objects whose last change was in these frames have become stationary since the last call.
        int first = stillAsked - Restless, frames = Time.Frame - stillAsked;
        stillAsked = Time.Frame;
        foreach (int change in changedAt.AsSpan(0, Count))
            if ((uint)(change - first) < (uint)frames)
                return ++stillVersion;
        return stillVersion;
    }

    /// <summary>Objects with the material may cast different shadows now, or none.</summary>
    internal static void MaterialChanged() => stillVersion++;

    internal static Renderer?[] Owners => owners;

    internal static Mesh?[] Meshes => meshes;

    /// <summary>The frame in which each was last drawn.</summary>
    internal static int[] SeenAt => seenAt;

    /// <summary>
    /// The materials of each renderer. Null while they are temporarily replaced, because the replacement may be destroyed.
    /// </summary>
    internal static Material?[]?[] Looks => looks;

    /// <summary>Three vectors per renderer, which compute x, y and z in the world.</summary>
    internal static Vector4[] Rows => rows;

    internal static void Add(Renderer renderer)
    {
        if (Count == owners.Length)
        {
            int size = Count * 2;
            Array.Resize(ref owners, size);
            Array.Resize(ref meshes, size);
            Array.Resize(ref meshVersions, size);
            Array.Resize(ref spheres, size);
            Array.Resize(ref extents, size);
            Array.Resize(ref rows, size * 3);
            Array.Resize(ref layers, size);
            Array.Resize(ref flags, size);
            Array.Resize(ref changedAt, size);
            Array.Resize(ref seenAt, size);
            Array.Resize(ref looks, size);
        }
        seenAt[Count] = renderer.VisibleFrame;
        renderer.Slot = Count;
        owners[Count] = renderer;
        meshes[Count] = null;
        flags[Count] = RenderFlags.None;
        changedAt[Count] = JustCame;
        looks[Count] = LooksOf(renderer);
        layers[Count] = 1 << renderer.Object.Layer;
        Count++;
        if (renderer is DynamicRenderer always)
            dynamic.Add(always);
    }

    internal static void Remove(Renderer renderer)
    {
        int slot = renderer.Slot, last = Count - 1;
        StillChanges(slot);
        Count = last;
        renderer.Slot = -1;
        renderer.VisibleFrame = seenAt[slot];
        if (slot != last)
        {
            owners[slot] = owners[last];
            owners[slot]!.Slot = slot;
            meshes[slot] = meshes[last];
            meshVersions[slot] = meshVersions[last];
            spheres[slot] = spheres[last];
            extents[slot] = extents[last];
            layers[slot] = layers[last];
            flags[slot] = flags[last];
            changedAt[slot] = changedAt[last];
            seenAt[slot] = seenAt[last];
            looks[slot] = looks[last];
            rows.AsSpan(last * 3, 3).CopyTo(rows.AsSpan(slot * 3));
        }
        owners[last] = null;
        meshes[last] = null;
        looks[last] = null;
        if (renderer is DynamicRenderer always)
            dynamic.Remove(always);
    }

    internal static void Changed(Renderer renderer)
    {
        if (changedCount == changed.Length)
            Array.Resize(ref changed, changedCount * 2);
        changed[changedCount++] = renderer;
    }

    internal static void MeshChanged() => meshesChanged = true;

    internal static void SetLayer(Renderer renderer, int layer)
    {
        if (renderer.Slot < 0)
            return;
        layers[renderer.Slot] = 1 << layer;
        StillChanges(renderer.Slot);
    }

    internal static void SetLooks(Renderer renderer)
    {
        if (renderer.Slot < 0)
            return;
        looks[renderer.Slot] = LooksOf(renderer);
        StillChanges(renderer.Slot);
    }

    static Material?[]? LooksOf(Renderer renderer) => renderer.OverrideMaterial is null ? renderer.SharedMaterials : null;

    static void StillChanges(int slot)
    {
        if ((flags[slot] & RenderFlags.CastsShadow) != 0 && IsStill(slot))
            stillVersion++;
    }

    /// <summary>Updates all rows.</summary>
    internal static void Refresh()
    {
        if (meshesChanged)
        {
            meshesChanged = false;
            for (int slot = 0; slot < Count; slot++)
                if (meshes[slot] is { } mesh && mesh.Version != meshVersions[slot])
                    owners[slot]!.Refresh();
        }
        for (int i = 0; i < changedCount; i++)
        {
            var renderer = changed[i];
            bool looksAgain = renderer.Refreshed();
            if (renderer.Slot >= 0)
                Update(renderer, renderer.Slot, looksAgain ? renderer.FindMesh() : meshes[renderer.Slot].OrNull());
        }
        Array.Clear(changed, 0, changedCount);
        changedCount = 0;
        foreach (var renderer in dynamic)
        {
            flags[renderer.Slot] = renderer.IsEmpty ? RenderFlags.None : RenderFlags.Seen | RenderFlags.Dynamic;
            if (!renderer.IsEmpty)
                SetBox(renderer.Slot, renderer.Bounds);
        }
    }

    static void Update(Renderer renderer, int slot, Mesh? mesh)
    {
        // Nearly all renderers are of this type, and this check is the fastest.
        bool isMesh = renderer is MeshRenderer;
        if (!isMesh && renderer is DynamicRenderer)
            return;
        ref readonly var place = ref renderer.Transform.LocalToWorld;
        StillChanges(slot);
        // Setting the initial position doesn't count as a movement.
        bool comes = changedAt[slot] == JustCame;
        changedAt[slot] = comes ? JustCame + 1 : Time.Frame;
        if (comes && renderer.Shadows != ShadowMode.Off)
            stillVersion++;
        meshes[slot] = mesh;
        meshVersions[slot] = mesh?.Version ?? 0;
        if (mesh?.Packed is null)
            SetRows(slot, place);
        else
            SetRows(slot, mesh.ToWorld(place));

        var kind = renderer.Shadows switch
        {
            ShadowMode.Off => RenderFlags.Seen,
            ShadowMode.ShadowOnly => RenderFlags.CastsShadow,
            _ => RenderFlags.Seen | RenderFlags.CastsShadow,
        };
        if (mesh is null)
        {
            flags[slot] = RenderFlags.None;
            return;
        }
        Vector3 x = new(place.M11, place.M12, place.M13), y = new(place.M21, place.M22, place.M23),
            z = new(place.M31, place.M32, place.M33);
        if (Vector3.Dot(Vector3.Cross(x, y), z) < 0)
            kind |= RenderFlags.Mirrored;
        if (renderer.UsesOcclusionQuery)
            kind |= RenderFlags.Asks;
        if (!isMesh && renderer is SkinnedRenderer)
        {
            flags[slot] = kind | RenderFlags.Skinned;
            SetBox(slot, renderer.Bounds);
            return;
        }
        flags[slot] = kind;
        float scale = MathF.Sqrt(Math.Max(x.LengthSquared(), Math.Max(y.LengthSquared(), z.LengthSquared())));
        var bounds = mesh.Bounds;
        spheres[slot] = new(Vector3.Transform(bounds.Center, place), bounds.Extents.Length() * scale);
        var box = Vector3.Abs(x) * bounds.Extents.X + Vector3.Abs(y) * bounds.Extents.Y + Vector3.Abs(z) * bounds.Extents.Z;
        // Small objects can rotate without a change of their lights. Flat ones, such as the sea, keep their flat box.
        extents[slot] = mesh.Packed is null && box.Y > 0 ? new(spheres[slot].W) : box;
    }

    static void SetRows(int slot, in Matrix4x4 place)
    {
        rows[slot * 3] = new(place.M11, place.M21, place.M31, place.M41);
        rows[slot * 3 + 1] = new(place.M12, place.M22, place.M32, place.M42);
        rows[slot * 3 + 2] = new(place.M13, place.M23, place.M33, place.M43);
    }

    static void SetBox(int slot, Bounds bounds) =>
        (spheres[slot], extents[slot]) = (new(bounds.Center, bounds.Extents.Length()), bounds.Extents);
}

/// <summary>The properties of a renderer that are needed for drawing.</summary>
[Flags]
enum RenderFlags : byte
{
    None = 0,
    CastsShadow = 1,
    Seen = 2,

    /// <summary>Scaled by a negative number, which reverses the winding order of its triangles.</summary>
    Mirrored = 4,
    Skinned = 8,

    /// <summary>Creates its quads again for each camera.</summary>
    Dynamic = 16,

    /// <summary>Needs to know whether it is occluded.</summary>
    Asks = 32,
}
