using System.Numerics;

namespace Pavuro.Engine;

/// <summary>
/// Everything that one camera draws, in order: opaque objects grouped by shader and material, then transparent ones from far to near.
/// Doesn't need a screen.
/// </summary>
sealed class DrawList
{
    internal const int FirstSeeThrough = 2500;

    /// <summary>The depth of all parts of a fading avatar, up to this size, is drawn before the first of their colors.</summary>
    const float MaxFadingSize = 4;

    /// <summary>
    /// The height of an image in pixels, divided by the tangent of half its angle. In smaller images, meshes switch to their simpler
    /// version (LOD) at a shorter distance.
    /// </summary>
    const float SharpPicture = 720 * 1.732f;

    /// <summary>
    /// Opaque objects are sorted as if they were farther away by this fraction of their radius, because objects around the camera are
    /// mostly hidden by what is inside them.
    /// </summary>
    const float Surrounding = 0.5f;

    /// <summary>Frames between the occlusion queries of a visible object.</summary>
    const int SightLasts = 16;

    /// <summary>Simpler objects are drawn without an occlusion query.</summary>
    const int MinTriangles = 200;

    /// <summary>Small enough for the shortest object buffer of any driver.</summary>
    const int MaxBatchSize = 8192;

    struct Item
    {
        internal Mesh? Mesh;
        internal Material Material;
        internal int Slot, Part;
        internal ShaderVariant Needs;
        internal LightSet Lamps;

        /// <summary>The index in <see cref="Graphics.Draws"/>, or -1.</summary>
        internal int Draw;
        internal bool OnlyDepth, Waits;
    }

    static readonly Material missing = new("Missing");

    int[] visible = new int[1024];
    Item[] items = new Item[1024];
    ulong[] keys = new ulong[1024];
    int[] order = new int[1024];
    Batch[] batches = new Batch[256];
    Vector4[] objects = new Vector4[1024 * 3];
    Renderer[] boxes = new Renderer[256];
    int itemCount, batchCount, objectCount, boxCount;
    VariantSelector? reach;
    bool casters, isGray;

    internal ReadOnlySpan<Batch> Batches => batches.AsSpan(0, batchCount);

    /// <summary>Three vectors for each object or bone.</summary>
    internal ReadOnlySpan<Vector4> Objects => objects.AsSpan(0, objectCount * 3);

    internal QuadBuffer Quads { get; } = new();

    /// <summary>The renderers that need an occlusion query. Their boxes are the last of the <see cref="Objects"/>.</summary>
    internal ReadOnlySpan<Renderer> Boxes => boxes.AsSpan(0, boxCount);

    internal void Build(Camera camera, in Matrix4x4 viewProjection, Vector3 eye, Vector3 forward, DrawnThings things = DrawnThings.Seen,
        VariantSelector? light = null)
    {
        reach = light;
        casters = things != DrawnThings.Seen;
        isGray = camera.Grayness > 0;
        // Don't keep references to objects that may have been destroyed.
        Array.Clear(items, 0, itemCount);
        Array.Clear(batches, 0, batchCount);
        Array.Clear(boxes, 0, boxCount);
        itemCount = batchCount = objectCount = boxCount = 0;
        Quads.Clear();
        var replacement = casters ? null : camera.ReplacementShader;
        CollectRenderers(camera, new(viewProjection), eye, forward, things, replacement);
        if (!casters)
            CollectDraws(camera, eye, forward, replacement);
        keys.AsSpan(0, itemCount).Sort(order.AsSpan(0, itemCount));
        for (int i = 0; i < itemCount; i++)
            AddToBatch(ref items[order[i]], camera, replacement);
        float pixel = 2 / (camera.PixelHeight * camera.Projection.M22);
        foreach (var renderer in Boxes)
        {
            var center = RenderList.Spheres[renderer.Slot].AsVector3();
            // One more pixel on each side, in case the objects themselves are rounded differently.
            var size = 2 * (RenderList.Extents[renderer.Slot] + new Vector3(Vector3.Distance(center, eye) * pixel));
            WriteObject(Matrix4x4.CreateScale(size) * Matrix4x4.CreateTranslation(center));
        }
    }

    /// <summary>Whether drawing this list would produce the same image from the same position.</summary>
    internal bool ShowsSameAs(DrawList other)
    {
        if (batchCount != other.batchCount || !Objects.SequenceEqual(other.Objects))
            return false;
        for (int i = 0; i < batchCount; i++)
            if (!batches[i].IsSameAs(other.batches[i]))
                return false;
        return true;
    }

    /// <summary>The box around everything that is drawn, in the clip space of an orthographic view.</summary>
    internal (Vector2 Low, Vector2 High) Outline(in Matrix4x4 viewProjection)
    {
        var (low, high) = (Vector2.One, -Vector2.One);
        // The length of a world unit in clip space.
        var size = new Vector2(new Vector3(viewProjection.M11, viewProjection.M21, viewProjection.M31).Length(),
            new Vector3(viewProjection.M12, viewProjection.M22, viewProjection.M32).Length());
        for (int i = 0; i < itemCount; i++)
        {
            var sphere = RenderList.Spheres[items[i].Slot];
            var center = Vector4.Transform(sphere with { W = 1 }, viewProjection);
            low = Vector2.Min(low, new Vector2(center.X, center.Y) - size * sphere.W);
            high = Vector2.Max(high, new Vector2(center.X, center.Y) + size * sphere.W);
        }
        return (Vector2.Max(low, -Vector2.One), Vector2.Min(high, Vector2.One));
    }

    void CollectRenderers(Camera camera, in Frustum frustum, Vector3 eye, Vector3 forward, DrawnThings things, Shader? replacement)
    {
        int count = RenderList.Count;
        if (visible.Length < count)
            visible = new int[Math.Max(count, visible.Length * 2)];
        frustum.Test(RenderList.Spheres, visible);

        var wanted = casters ? RenderFlags.CastsShadow : RenderFlags.Seen;
        bool asksForHidden = reach is { Saves: true } && replacement is null && ReferenceEquals(camera, Camera.Main)
            && camera.OrthographicSize <= 0;
        // After a frame, the renderers themselves are no longer in the CPU's cache. Reading these arrays avoids accessing most of them.
        var (layers, flags, owners, meshes) = (RenderList.Layers, RenderList.Flags, RenderList.Owners, RenderList.Meshes);
        var (looks, seenAt) = (RenderList.Looks, RenderList.SeenAt);
        var spheres = RenderList.Spheres;
        int now = Time.Frame, mask = camera.CullingMask;
        // At a distance of one unit, the radius of a sphere in pixels is its radius times PixelHeight * M22 / 2.
        float sharpness = casters ? 1 : Math.Min(1, camera.PixelHeight * camera.Projection.M22 / SharpPicture);
        float leastSize = casters ? 0 : camera.MinPixels / (camera.PixelHeight * camera.Projection.M22 / 2);
        float lowest = casters ? float.NegativeInfinity : camera.MirrorHeight ?? float.NegativeInfinity;
        for (int slot = 0; slot < count; slot++)
        {
            if ((visible[slot] & layers[slot] & mask) == 0 || (flags[slot] & wanted) == 0)
                continue;
            if (casters && RenderList.IsStill(slot) != (things == DrawnThings.StillCasters))
                continue;
            var sphere = spheres[slot];
            if (!frustum.Sees(sphere.AsVector3(), RenderList.Extents[slot]))
                continue;
            float depth = Vector3.Dot(new Vector3(sphere.X, sphere.Y, sphere.Z) - eye, forward);
            if (sphere.W < depth * leastSize || sphere.Y + sphere.W < lowest)
                continue;
            if (!casters)
                seenAt[slot] = now;
            LightSet lamps = default;
            var needs = reach is null ? 0
                : (flags[slot] & RenderFlags.Dynamic) != 0 ? reach.All
                : reach.At(sphere, RenderList.Extents[slot], out lamps);
            var materials = looks[slot] ?? owners[slot]!.Look;
            var mesh = meshes[slot];
            // Its object is often only destroyed after this frame. Without vertices, some drivers could draw anything, or crash.
            if (mesh is { IsDestroyed: true, Packed: not null })
                continue;
            if (mesh is { LodMesh: { IsDestroyed: false } far } && depth > mesh.FarFrom * sharpness)
                mesh = far;
            int parts = mesh?.PartCount ?? 1;
            bool waits = false;
            if (asksForHidden && owners[slot]! is var renderer && CanHide(renderer, mesh, eye, camera.Near))
            {
                waits = renderer.WasHidden;
                // Check visible objects again from time to time.
                if (waits || renderer.DoubtFrame == Camera.LastPicture || (now + slot) % SightLasts == 0)
                    AddBox(renderer);
            }
            for (int part = 0; part < parts; part++)
            {
                var material = part < materials.Length ? materials[part] : owners[slot]!.OverrideMaterial;
                // Its object, too, is often only destroyed after this frame.
                if (material is { IsDestroyed: true })
                    continue;
                material ??= missing;
                if (casters && !material.HasShadow)
                    continue;
                Add(mesh, material, slot, part, -1, material.Queue < FirstSeeThrough ? depth + sphere.W * Surrounding : depth, needs, lamps,
                    replacement, waits);
            }
        }
    }

    /// <summary>Whether this is an opaque object that costs more than a query of its box, and the camera is outside the box.</summary>
    static bool CanHide(Renderer renderer, Mesh? mesh, Vector3 eye, float near)
    {
        if (mesh is not { PartCount: 1, TriangleCount: >= MinTriangles } || renderer.UsesOcclusionQuery
            || renderer.Look
                is not [{ IsDestroyed: false, Queue: < FirstSeeThrough - 1, Shader.State: { DepthTest: true, HidesItself: false } }])
            return false;
        var away = Vector3.Abs(RenderList.Spheres[renderer.Slot].AsVector3() - eye) - RenderList.Extents[renderer.Slot] * 1.1f;
        return Math.Max(away.X, Math.Max(away.Y, away.Z)) > 4 * near;
    }

    void AddBox(Renderer renderer)
    {
        if (boxCount == boxes.Length)
            Array.Resize(ref boxes, boxCount * 2);
        boxes[boxCount++] = renderer;
    }

    void CollectDraws(Camera camera, Vector3 eye, Vector3 forward, Shader? replacement)
    {
        var draws = Graphics.Draws;
        for (int i = 0; i < draws.Count; i++)
        {
            var draw = draws[i];
            if (draw.Camera is not null && !ReferenceEquals(draw.Camera, camera) || (camera.CullingMask & 1 << draw.Layer) == 0
                || draw.Mesh.IsDestroyed || draw.Material.IsDestroyed)
                continue;
            var center = Vector3.Transform(draw.Mesh.Bounds.Center, draw.Place);
            // Overlays are exactly on the surface that they cover, and are drawn after it.
            Add(draw.Mesh, draw.Material, -1, draw.Part, i, Vector3.Dot(center - eye, forward) - 0.01f, reach?.All ?? 0,
                default, replacement);
        }
    }

    void Add(Mesh? mesh, Material material, int slot, int part, int draw, float depth, ShaderVariant needs, LightSet lamps,
        Shader? replacement, bool waits = false)
    {
        var shader = replacement ?? material.Shader;
        if (reach is { Saves: true } && mesh is { Packed: { } packed })
        {
            if (packed.IsMixed && !isGray && !mesh.IsDrawnTogether && !shader.State.HidesItself && !shader.IsGlass)
            {
                ref var rare = ref Add(mesh, material, reach.All & shader.Parts, waits, shader, depth);
                (rare.Slot, rare.Part, rare.Draw) = (slot, PackedVertices.RarePart, draw);
                part = PackedVertices.PlainPart;
            }
            bool isPlain = part == PackedVertices.PlainPart || packed.Units.PlainQuads * 4 == packed.VertexCount;
            needs = isPlain && !isGray ? needs & ~ShaderVariant.Rare : reach.All;
        }
        // Objects in one draw call share their lights.
        if (mesh is not { Packed: not null, IsDrawnTogether: false })
            needs &= ~ShaderVariant.FewLights;
        // Here, fewer shader variants save more than leaving out the shadows on a small object.
        if (reach is { Saves: true })
            needs = shader.State.HidesItself || shader.IsGlass ? reach.All
                : mesh is { Packed: null } || (needs & ShaderVariant.Lights) != 0 ? needs | ShaderVariant.Shadows
                : needs;
        needs &= shader.Parts;
        if ((needs & ShaderVariant.FewLights) == 0)
            lamps = default;
        if (shader.State.HidesItself && !casters)
        {
            if (material.Color.A <= 0)
                return;
            ref var before = ref Add(mesh, material, 0, waits: false, shader, depth + MaxFadingSize);
            (before.Slot, before.Part, before.Draw, before.OnlyDepth) = (slot, part, draw, true);
        }
        ref var item = ref Add(mesh, material, needs, waits, shader, depth);
        (item.Slot, item.Part, item.Draw, item.Lamps) = (slot, part, draw, lamps);
    }

    /// <summary>The caller sets the other values, because copying so many together is slow.</summary>
    ref Item Add(Mesh? mesh, Material material, ShaderVariant needs, bool waits, Shader shader, float depth)
    {
        if (itemCount == items.Length)
        {
            int size = itemCount * 2;
            Array.Resize(ref items, size);
            Array.Resize(ref keys, size);
            Array.Resize(ref order, size);
        }
        int queue = waits ? FirstSeeThrough - 1 : Math.Clamp(material.Queue, 0, 0xffff);
        ulong key = (ulong)queue << 48;
        uint nearFirst = BitConverter.SingleToUInt32Bits(Math.Max(0, depth));
        if (queue >= FirstSeeThrough)
            key |= ~nearFirst;
        else
        {
            uint least = (uint)(ShaderVariant.Everything & ~needs) / (uint)ShaderVariant.Lights;
            key |= (ulong)((uint)shader.Index & 0xfff) << 36 | (ulong)((uint)material.Id & 0xfffff) << 16;
            // Single meshes are sorted from near to far, so that hidden pixels aren't drawn. Meshes with several instances stay together.
            key |= mesh is { Packed: null } or { IsDrawnTogether: true }
                ? least << 12 | (uint)mesh.Id & 0xfff
                : (nearFirst >> 19 & 0xfff) << 4 | least;
        }
        keys[itemCount] = key;
        order[itemCount] = itemCount;
        ref var item = ref items[itemCount++];
        (item.Mesh, item.Material, item.Needs, item.Waits) = (mesh, material, needs, waits);
        return ref item;
    }

    void AddToBatch(ref Item item, Camera camera, Shader? replacement)
    {
        var flags = item.Draw < 0 ? RenderList.Flags[item.Slot] : RenderFlags.None;
        if ((flags & RenderFlags.Dynamic) != 0)
        {
            int before = Quads.Count;
            try
            {
                ((DynamicRenderer)RenderList.Owners[item.Slot]!).Fill(camera, Quads);
            }
            catch (Exception exception)
            {
                Log.Exception(exception, RenderList.Owners[item.Slot]);
            }
            if (Quads.Count == before)
                return;
            int quads = (Quads.Count - before) / 4;
            if (batchCount > 0)
            {
                ref var previous = ref batches[batchCount - 1];
                if (previous.Mesh is null && ReferenceEquals(previous.Material, item.Material) && previous.Needs == item.Needs)
                {
                    previous.Count += quads;
                    return;
                }
            }
            // The quads are already in world space.
            NewBatch() = new() { Material = item.Material, Shader = replacement ?? item.Material.Shader, Needs = item.Needs,
                First = objectCount, FirstQuad = before / 4, Count = quads };
            WriteObject(Matrix4x4.Identity);
            return;
        }

        int first = objectCount;
        bool skinned = (flags & RenderFlags.Skinned) != 0, mirrored = (flags & RenderFlags.Mirrored) != 0;
        if (item.Draw >= 0)
        {
            var place = item.Mesh!.ToWorld(Graphics.Draws[item.Draw].Place);
            mirrored = place.GetDeterminant() < 0;
            WriteObject(place);
        }
        else if (skinned)
        {
            skinned = WriteBones((SkinnedRenderer)RenderList.Owners[item.Slot]!, item.Mesh!);
        }
        else
        {
            Room(1);
            var rows = RenderList.Rows;
            int from = item.Slot * 3, to = objectCount++ * 3;
            objects[to] = rows[from];
            objects[to + 1] = rows[from + 1];
            objects[to + 2] = rows[from + 2];
        }

        if (batchCount > 0 && !skinned && !item.Waits)
        {
            ref var last = ref batches[batchCount - 1];
            if (ReferenceEquals(last.Mesh, item.Mesh) && ReferenceEquals(last.Material, item.Material) && last.Part == item.Part
                && last.Needs == item.Needs && last.Lamps == item.Lamps && last.Mirrored == mirrored && last.OnlyDepth == item.OnlyDepth
                && last.IsOverlay == item.Draw >= 0 && last.Waits is null && !last.Skinned && last.Count < MaxBatchSize)
            {
                last.Count++;
                return;
            }
        }
        ref var batch = ref NewBatch();
        (batch.Mesh, batch.Material, batch.Shader, batch.Part) =
            (item.Mesh, item.Material, replacement ?? item.Material.Shader, item.Part);
        (batch.Needs, batch.Lamps, batch.First, batch.Count) = (item.Needs, item.Lamps, first, 1);
        (batch.Mirrored, batch.Skinned, batch.IsOverlay, batch.OnlyDepth) = (mirrored, skinned, item.Draw >= 0, item.OnlyDepth);
        if (item.Waits)
            batch.Waits = RenderList.Owners[item.Slot];
        if (!casters && (flags & RenderFlags.Asks) != 0)
            batch.Asks = RenderList.Owners[item.Slot];
    }

    ref Batch NewBatch()
    {
        if (batchCount == batches.Length)
            Array.Resize(ref batches, batchCount * 2);
        return ref batches[batchCount++];
    }

    void Room(int more)
    {
        if ((objectCount + more) * 3 > objects.Length)
            Array.Resize(ref objects, Math.Max((objectCount + more) * 3, objects.Length * 2));
    }

    void WriteObject(in Matrix4x4 place)
    {
        Room(1);
        int to = objectCount++ * 3;
        objects[to] = new(place.M11, place.M21, place.M31, place.M41);
        objects[to + 1] = new(place.M12, place.M22, place.M32, place.M42);
        objects[to + 2] = new(place.M13, place.M23, place.M33, place.M43);
    }

    /// <summary>Returns false if the mesh has no bones. It is then drawn as it is.</summary>
    bool WriteBones(SkinnedRenderer renderer, Mesh mesh)
    {
        ref readonly var own = ref renderer.Transform.LocalToWorld;
        if (mesh.BoneWeights.Length == 0 || renderer.Bones.Length == 0)
        {
            WriteObject(own);
            return false;
        }
        for (int i = 0; i < renderer.Bones.Length; i++)
        {
            var bone = renderer.Bones[i];
            if (bone is null || bone.IsDestroyed)
                WriteObject(own);
            else
                WriteObject(i < mesh.BindPoses.Length ? mesh.BindPoses[i] * bone.Transform.LocalToWorld : bone.Transform.LocalToWorld);
        }
        return true;
    }
}

/// <summary>The objects in a <see cref="DrawList"/>.</summary>
enum DrawnThings
{
    Seen,

    /// <summary>Stationary objects that cast shadows.</summary>
    StillCasters,
    MovingCasters,
}
