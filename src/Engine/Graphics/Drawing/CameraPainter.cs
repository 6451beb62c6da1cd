/*
 * Renders one camera's image with OpenGL, including the sun's shadow map that it needs. Draw fills
 * the shared frame values, builds the lamp clusters and the draw list, uploads them, then draws
 * opaque batches, occlusion boxes, batches that waited for those boxes, the sky and transparent
 * batches. DrawBatches serves both the image and the shadow map: it moves the uploaded window of
 * objects, prepares the shader and issues the draw calls. The frame values, the window and the
 * mirror flag carry over between these methods, so the order of the calls in Draw matters.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>Draws the <see cref="DrawList"/> of each camera.</summary>
sealed unsafe class CameraPainter
{
    /// <summary>Converts the depth in clip space, which starts at 0 here and at -1 in the driver.</summary>
    static readonly Matrix4x4 driverDepth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    /// <summary>From clip space to texture coordinates.</summary>
    static readonly Matrix4x4 toTexture = new(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1);

    /// <summary>
    /// The offsets follow from the sizes before them: three floats end at byte 12, two more at byte
    /// 20, where four bytes begin that are normalized to 0 to 1. They must match the fields of
    /// QuadVertex.
    /// </summary>
    static readonly VertexLayout quadLayout =
        new(sizeof(QuadVertex), new(0, 0, 3, VertexValue.Float), new(2, 12, 2, VertexValue.Float),
            new(3, 20, 4, VertexValue.Byte, Normalized: true));

    /// <summary>From this <see cref="Daylight"/> on, the effect of lights on the ground isn't visible at this distance, in units.</summary>
    const float BrightDay = 0.8f, FarLamp = 40;

    /// <summary>
    /// Maximum number of hidden objects that share an occlusion query. If one of them becomes visible, all are drawn once.
    /// </summary>
    const int MaxPerQuery = 32;

    /// <summary>
    /// The vertices of half the sky dome (SkyAngles in Shaders/Common.glsl), and of the objects in the sky: sun and moon, followed by the
    /// stars.
    /// </summary>
    const int SkyHalf = 48 * 12 * 6, SunAndMoon = 2 * 6, Stars = 400 * 6;

    /// <summary>
    /// Used for the objects in the sky, in place of the state that Prepare takes from the sky's
    /// shader.
    /// </summary>
    static readonly ShaderState overSky = ShaderState.Fade with { Blend = BlendMode.Premultiplied, OneSided = false };

    readonly GraphicsDevice device;
    readonly GL gl;
    readonly DrawList list = new(), movingCasters = new();
    readonly LightClusters lamps = new();
    readonly VariantSelector reach;
    readonly BufferTexture objects;
    readonly NumberList lampBuffer, lampLists;
    readonly uint frameBuffer, quadArray, quadBuffer, emptyArray;
    /// <summary>
    /// drawnCasters describes what the shadow map shows of the stationary objects, and stillCasters
    /// is rebuilt to compare with it. They are swapped after drawing, so both keep their arrays.
    /// </summary>
    DrawList stillCasters = new(), drawnCasters = new();
    SunShadowMap? shade;

    /// <summary>The state on which the shadows of stationary objects depend, when they were last drawn.</summary>
    (int Version, int Layers, Matrix4x4 SunView) drawnStill;
    /// <summary>
    /// Only reaches the shaders through UploadFrame. Changes after that call have no effect until
    /// the next one.
    /// </summary>
    FrameValues frame;
    /// <summary>
    /// The range of objects of the current list that is in the buffer. An end of 0 means that
    /// nothing of the list is there, so it must be reset before drawing from another list.
    /// </summary>
    int windowStart, windowEnd;
    readonly List<uint> sightQueries = [];
    uint question;
    /// <summary>
    /// lampsUploaded starts as true so that the first upload happens even without any lamps.
    /// </summary>
    bool mirrored, lampsUploaded = true;

    internal CameraPainter(GraphicsDevice device)
    {
        this.device = device;
        gl = device.Gl;
        reach = new(lamps, device.IsSoftwareRenderer);
        objects = new(device, ShaderProgram.ObjectsUnit, SizedInternalFormat.Rgba32f);
        if (device.IsSoftwareRenderer)
        {
            // These lists are created with the full length of the arrays in LightClusters, while
            // the buffers in the other branch grow with each upload.
            lampBuffer = new PictureList(device, ShaderProgram.LampsUnit, lamps.Lamps.Length, InternalFormat.Rgba32f, PixelFormat.Rgba,
                PixelType.Float);
            lampLists = new PictureList(device, ShaderProgram.LampListsUnit, lamps.Lists.Length, InternalFormat.R32i,
                PixelFormat.RedInteger, PixelType.Int);
        }
        else
        {
            lampBuffer = new BufferTexture(device, ShaderProgram.LampsUnit, SizedInternalFormat.Rgba32f);
            lampLists = new BufferTexture(device, ShaderProgram.LampListsUnit, SizedInternalFormat.R32i);
        }
        frameBuffer = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, frameBuffer);
        // For the sky, which has no vertex buffer: its shader gets by with the index of the
        // vertex. OpenGL's core profile still needs a bound vertex array.
        emptyArray = gl.GenVertexArray();
        // With software rendering, the clipping plane is always enabled, because drivers would otherwise compile all shaders again when the
        // first mirror appears. Without a mirror, nothing is behind the plane.
        if (device.IsSoftwareRenderer)
            gl.Enable(EnableCap.ClipDistance0);
        quadArray = gl.GenVertexArray();
        quadBuffer = gl.GenBuffer();
        // Must be bound before the calls below, because the vertex array records the attributes
        // and the index buffer. The draw calls for quads only bind this array again.
        device.BindVertexArray(quadArray);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, quadBuffer);
        GpuMesh.Describe(gl, quadLayout);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, device.QuadIndices(1));
    }

    internal void GetReady() => shade ??= new(device);

    internal void Draw(Camera camera)
    {
        var eye = camera.Transform.Position;
        var forward = camera.Transform.Forward;
        Matrix4x4 view = camera.View, projection = camera.Projection, viewProjection = view * projection;
        RenderList.Refresh();
        frame = default;
        // Set before the lights, because SetView reads it when the shadow map is drawn.
        frame.CameraPosition = new(eye, camera.Near);
        // Comes first, because Daylight needs the sun. It may also draw the shadow map, which puts
        // the sun's view into the frame values, so the camera's own view is only set afterwards.
        SetLights(camera, eye, forward);
        SetSurroundings(camera, forward);
        SetView(view, projection * driverDepth);
        // The lamps must be known before the list is built, because the list asks the selector
        // which of them reach each object. Culling uses the matrix with depth from 0 to 1, without
        // the conversion for the driver.
        lamps.Build(view, projection, new(viewProjection), ReachOfLamps(camera));
        list.Build(camera, viewProjection, eye, forward, light: reach);

        device.SetTarget(camera.Target);
        Clear(camera);
        UploadLamps();
        UploadQuads(list.Quads.Vertices);
        // Needed even if the shadow map was just drawn, because the buffer then holds the sun's
        // view.
        UploadFrame();

        // Only from here on, so that the shadow map is drawn with the normal winding order.
        SetMirror(camera.MirrorHeight);
        var batches = list.Batches;
        int seeThrough = 0;
        while (seeThrough < batches.Length && batches[seeThrough].Material.Queue < DrawList.FirstSeeThrough)
            seeThrough++;
        windowEnd = 0;
        // Waiting batches are sorted with queue 2499, at the end of the opaque ones. With 10
        // opaque batches of which the last 3 wait, this ends at 7: batches 0 to 6 are drawn now, 7
        // to 9 after the queries.
        int waiting = seeThrough;
        while (waiting > 0 && batches[waiting - 1].Waits is not null)
            waiting--;
        DrawBatches(list, batches[..waiting], ShaderVariant.Plain);
        // Needs the depth of the batches above, and updates WasHidden, which the loop below reads.
        // Earlier, there would be nothing to hide behind.
        FindHidden();
        for (int i = waiting; i < seeThrough; i++)
            if (!batches[i].Waits!.WasHidden)
                DrawBatches(list, batches[i..(i + 1)], ShaderVariant.Plain);
        // Before the transparent batches, because they blend with what is already in the image.
        DrawSky(camera);
        DrawBatches(list, batches[seeThrough..], ShaderVariant.Plain);
        SetMirror(null);
        // DrawBatches doesn't set the offset for shadows, so that of the last batch would remain
        // for the next shadow map.
        device.SetDepthOffset(0, 0);
        Graphics.ForgetFor(camera);
    }

    /// <summary>Called after the last callback of a camera. Its image can be read now.</summary>
    internal void Finish(Camera camera) => camera.Target?.GpuTarget?.Smooth(device);

    void Clear(Camera camera)
    {
        if (camera.Clear == CameraClear.Nothing)
            return;
        // The write masks of the last draw call also affect clearing.
        device.SetState(ShaderState.Solid, false);
        var what = ClearBufferMask.DepthBufferBit;
        // Sky also clears the color, so the background shows if there is no sky to draw.
        if (camera.Clear != CameraClear.Depth)
            what |= ClearBufferMask.ColorBufferBit;
        var color = camera.Background;
        gl.ClearColor(color.R, color.G, color.B, color.A);
        gl.Clear(what);
    }

    /// <summary>A mirror reverses the winding order of all triangles.</summary>
    void SetMirror(float? height)
    {
        // Only compares whether there is a mirror. A different height needs no change here,
        // because it is in frame.Cut.
        if (mirrored == height.HasValue)
            return;
        mirrored = height.HasValue;
        if (mirrored)
            gl.Enable(EnableCap.ClipDistance0);
        else if (!device.IsSoftwareRenderer)
            gl.Disable(EnableCap.ClipDistance0);
    }

    void SetView(in Matrix4x4 view, in Matrix4x4 projection)
    {
        frame.View = view;
        frame.Projection = projection;
        // Moved to the camera in double precision. Otherwise, previews far away from the origin would jitter.
        var all = view * projection;
        // Adds the camera's position, transformed by the matrix, to the translation. The result
        // expects positions relative to the camera: with the camera at x = 1000, M11 = 1 and M41 =
        // -1000, the new M41 is 0, and an object at 1003 is passed as 3.
        var eye = frame.CameraPosition;
        all.M41 = (float)((double)eye.X * all.M11 + (double)eye.Y * all.M21 + (double)eye.Z * all.M31 + all.M41);
        all.M42 = (float)((double)eye.X * all.M12 + (double)eye.Y * all.M22 + (double)eye.Z * all.M32 + all.M42);
        all.M43 = (float)((double)eye.X * all.M13 + (double)eye.Y * all.M23 + (double)eye.Z * all.M33 + all.M43);
        all.M44 = (float)((double)eye.X * all.M14 + (double)eye.Y * all.M24 + (double)eye.Z * all.M34 + all.M44);
        frame.ViewProjection = all;
    }

    void SetSurroundings(Camera camera, Vector3 forward)
    {
        frame.CameraForward = new(forward, camera.Far);
        // A target can have more real pixels than its nominal size. The viewport holds the real
        // size and its reciprocal.
        float fineness = camera.Target is { } target ? GpuTarget.Of(target, device).Fineness : 1, width = camera.PixelWidth * fineness,
            height = camera.PixelHeight * fineness;
        frame.Viewport = new(width, height, 1 / width, 1 / height);
        frame.AmbientColor = (camera.Light?.Ambient ?? Atmosphere.Ambient * Atmosphere.AmbientTint).ToVector();
        // W is the fog mode, or 0 for no fog.
        frame.FogColor = Atmosphere.FogColor.ToVector() with { W = Atmosphere.Fog && camera.Fog ? (int)Atmosphere.FogMode : 0 };
        frame.FogRange = new(Atmosphere.FogDensity, Atmosphere.FogStart, Atmosphere.FogEnd, camera.Grayness);
        // W is the height of the surface. Without water it is so low that no camera is below it,
        // which spares the other code a separate check. Daylight reads AmbientColor, so that must
        // be set before.
        frame.Water = Atmosphere.WaterLevel is { } water && camera.Fog
            ? (Atmosphere.WaterColor * Daylight()).ToVector() with { W = water }
            : new(0, 0, 0, -1e9f);
        reach.SetWater(frame.Water.W, frame.CameraPosition.Y);
        // The plane y - height: for a mirror at 2, a point at 3 gives 1 and a point at 1 gives -1.
        // Without a mirror the plane stays 0 and cuts nothing.
        if (camera.MirrorHeight is { } mirror)
            frame.Cut = new(0, 1, 0, -mirror);
        float now = Time.Now;
        frame.Time = new(now, now / 20, now * 2, now * 3);
        frame.LightCells = new(LightClusters.Columns, LightClusters.Rows, LightClusters.Slices, 0);
        frame.LightDepth = new(LightClusters.DepthScale, 0, LightClusters.Columns * LightClusters.Rows * LightClusters.Slices, 0);
    }

    float ReachOfLamps(Camera camera)
    {
        if (camera.Light is { HasLamps: false })
            return 0;
        // Distant lamps are only left out with software rendering, and only when daylight
        // outshines them.
        return device.IsSoftwareRenderer && Daylight() > BrightDay ? FarLamp : float.PositiveInfinity;
    }

    /// <summary>The brightness outside: about 1 on a clear day.</summary>
    float Daylight()
    {
        // The sun counts by its height and not at all below the horizon. Ambient 0.3 and a white
        // sun of 1 with a direction of Y = 0.6 give 0.9, which is above BrightDay.
        var light = frame.AmbientColor + frame.SunColor * Math.Max(0, frame.SunDirection.Y);
        return Math.Min(1.2f, (light.X + light.Y + light.Z) / 3);
    }

    void SetLights(Camera camera, Vector3 eye, Vector3 forward)
    {
        // No shadows, unless the end of this method is reached. Each return before that leaves
        // frame.Shade at 0 as well.
        reach.Begin(null);
        if (camera.Light is { } own)
        {
            // The camera's own light turns with the camera and replaces all suns of the scene.
            // Like below, the direction is negated to point towards the light.
            frame.SunDirection = new(-Vector3.Normalize(camera.Transform.DirectionToWorld(own.Direction)), 0);
            frame.SunColor = own.Sun.ToVector();
            return;
        }
        var (sun, second) = Light.FindFar();
        // Keeps a valid direction for the shaders if there is no sun. Its color stays black.
        frame.SunDirection = new(0, 1, 0, 0);
        if (second is not null)
        {
            frame.SecondDirection = new(-second.Transform.Forward, 0);
            frame.SecondColor = (second.Color * second.Intensity).ToVector();
        }
        if (sun is null)
            return;
        var toSun = -sun.Transform.Forward;
        frame.SunDirection = new(toSun, 0);
        frame.SunColor = (sun.Color * sun.Intensity).ToVector();
        if (!camera.Shadows || !Atmosphere.Shadows || sun.ShadowStrength <= 0)
            return;
        var sunView = SunShadowMap.View(eye, forward, toSun, out var middle);
        // Sorted by distance from the sun, so the order doesn't change when the camera moves.
        var still = (RenderList.FindStillVersion(), camera.CullingMask, sunView);
        // If nothing changed, the list isn't built again either, and drawnCasters still describes
        // the map.
        bool isDrawn = still == drawnStill;
        if (!isDrawn)
            stillCasters.Build(camera, sunView, default, -toSun, DrawnThings.StillCasters);
        movingCasters.Build(camera, sunView, default, -toSun, DrawnThings.MovingCasters);
        // Without casters, no shadow map is drawn. drawnStill keeps its value, because it must
        // only describe what was compared with the map or drawn into it.
        if ((isDrawn ? drawnCasters : stillCasters).Batches.Length + movingCasters.Batches.Length == 0)
            return;
        frame.SunMatrix = sunView * toTexture;
        // Before the camera's list is built, which asks the selector for the parts of the shader
        // that each object needs.
        reach.Begin(sunView);
        frame.Shade = new(middle, SunShadowMap.Texel, Math.Min(1, sun.ShadowStrength));
        DrawShade(sunView, isDrawn);
        drawnStill = still;
    }

    /// <summary>
    /// Shadows of stationary objects are drawn once and reused until the camera has moved far enough. Those of moving objects are drawn
    /// every time.
    /// </summary>
    void DrawShade(in Matrix4x4 sunView, bool isDrawn)
    {
        shade ??= new(device);
        SetView(sunView, driverDepth);
        UploadFrame();
        // A new version doesn't always change the image, for example if something moved outside
        // the sun's view. The map is kept if it has the same view and the list draws the same.
        if (!isDrawn && (shade.Holds != sunView || !stillCasters.ShowsSameAs(drawnCasters)))
        {
            shade.BeginStill(device, sunView);
            windowEnd = 0;
            DrawBatches(stillCasters, stillCasters.Batches, ShaderVariant.Shadow);
            (stillCasters, drawnCasters) = (drawnCasters, stillCasters);
        }
        shade.BeginMoving(device, movingCasters.Outline(sunView));
        // The window may hold stationary casters, whose indices mean other objects.
        windowEnd = 0;
        DrawBatches(movingCasters, movingCasters.Batches, ShaderVariant.Shadow);
        shade.End(device);
    }

    /// <summary>Draws an object without visible result: smaller than a point.</summary>
    internal void DrawNothing(Mesh? mesh, Material material, ShaderVariant form, bool asks)
    {
        device.SetTarget(null);
        shade ??= new(device);
        UploadFrame();
        UploadQuads(stackalloc QuadVertex[4]);
        // All three rows of the object's matrix are 0, so its vertices end up in one point and its
        // triangles have no area.
        objects.Upload<Vector4>([default, default, default]);
        Prepare(material.Shader, material, form, false).SetFirstObject(device, 0);
        if (mesh is not null)
        {
            if (asks)
                gl.BeginQuery(QueryTarget.AnySamplesPassed, question == 0 ? question = gl.GenQuery() : question);
            GpuMesh.Of(mesh, device).Draw(device, 0, 1);
            if (asks)
                gl.EndQuery(QueryTarget.AnySamplesPassed);
            return;
        }
        device.BindVertexArray(quadArray);
        gl.DrawElements(PrimitiveType.Triangles, 6, DrawElementsType.UnsignedInt, null);
    }

    /// <summary>
    /// Uses occlusion queries to find out whether any part of each box would be visible in front of everything drawn so far, and waits for
    /// the results.
    /// </summary>
    void FindHidden()
    {
        var boxes = list.Boxes;
        if (boxes.IsEmpty)
            return;
        while (sightQueries.Count < boxes.Length)
            sightQueries.Add(gl.GenQuery());
        var program = ShaderProgram.Of(Shader.Find("Unlit"), ShaderVariant.Shadow, device);
        program.Use(device);
        device.SetState(ShaderState.OnlyAsks, false);
        device.SetDepthOffset(0, 0);
        var cube = GpuMesh.Of(Shapes.Cube, device);
        // The boxes are the last objects of the list. With 900 vectors, which are 300 objects, and
        // 20 boxes, the first box is object 280.
        int first = list.Objects.Length / 3 - boxes.Length, asked = 0;
        for (int i = 0; i < boxes.Length; asked++)
        {
            int count = CountInQuery(boxes, i);
            // This batch isn't drawn. It only tells MoveWindow which objects must be in the
            // buffer.
            MoveWindow(list, new() { Mesh = Shapes.Cube, First = first + i, Count = count });
            program.SetFirstObject(device, first + i - windowStart);
            gl.BeginQuery(QueryTarget.AnySamplesPassed, sightQueries[asked]);
            cube.Draw(device, 0, count);
            gl.EndQuery(QueryTarget.AnySamplesPassed);
            i += count;
        }
        // A separate loop, so that all queries are sent before this one waits for the first
        // result.
        for (int i = 0, query = 0; i < boxes.Length; query++)
        {
            gl.GetQueryObject(sightQueries[query], QueryObjectParameterName.Result, out int seen);
            // Finds the same groups as the loop above, because WasHidden and DoubtFrame have only
            // changed for boxes before this one. It must therefore be called before the values of
            // this group are set.
            int count = CountInQuery(boxes, i);
            foreach (var renderer in boxes.Slice(i, count))
            {
                renderer.WasHidden = seen == 0;
                // A shared query doesn't tell which box is visible. All are marked, so that they
                // get queries of their own next time.
                if (seen != 0 && count > 1)
                    renderer.DoubtFrame = Time.Frame;
            }
            i += count;
        }
    }

    /// <summary>
    /// The number of boxes, from this one on, that share a query. Most stay hidden, and each query costs as much as a small object.
    /// </summary>
    static int CountInQuery(ReadOnlySpan<Renderer> boxes, int first)
    {
        // Only boxes that were hidden and aren't in doubt share a query. For hidden, hidden,
        // visible, hidden, the groups have 2, 1 and 1 boxes, and 40 hidden boxes in a row are
        // split into 32 and 8. The result is at least 1, or the loops in FindHidden would never
        // end.
        int count = 0;
        while (count < MaxPerQuery && first + count < boxes.Length && boxes[first + count].WasHidden
            && boxes[first + count].DoubtFrame != Camera.LastPicture)
            count++;
        return Math.Max(1, count);
    }

    void DrawSky(Camera camera)
    {
        if (camera.Clear != CameraClear.Sky || (camera.Sky ?? Atmosphere.Sky).OrNull() is not { } sky)
            return;
        device.BindVertexArray(emptyArray);
        bool isInWater = frame.CameraPosition.Y < frame.Water.W;
        // The first half always uses the water variant, the second only if the camera is under
        // water. Shaders without that variant get what remains after the mask in DrawPart.
        DrawPart(ShaderVariant.Water, 0, SkyHalf);
        DrawPart(isInWater ? ShaderVariant.Water : ShaderVariant.Plain, SkyHalf, SkyHalf);
        // The vertices of the stars follow those of sun and moon, so a larger count is enough to
        // include them: 12 without stars, 2412 with them. A sky without _StarsTint has none.
        if (!isInWater && sky.Shader.Parts.HasFlag(ShaderVariant.Rare))
            DrawPart(ShaderVariant.Rare, 0, SunAndMoon + (sky.Vectors.GetValueOrDefault("_StarsTint").W > 0 ? Stars : 0));

        void DrawPart(ShaderVariant kind, int first, int count)
        {
            Prepare(sky.Shader, sky, kind & sky.Shader.Parts, false);
            // After Prepare, which has just set the state of the sky's shader.
            if (kind == ShaderVariant.Rare)
                device.SetState(overSky, mirrored);
            gl.DrawArrays(PrimitiveType.Triangles, first, (uint)count);
        }
    }

    void DrawBatches(DrawList from, ReadOnlySpan<Batch> batches, ShaderVariant kind)
    {
        for (int i = 0; i < batches.Length; i++)
        {
            ref readonly var batch = ref batches[i];
            MoveWindow(from, batch);
            // A batch that only writes depth needs no lighting, so its other needs are dropped.
            // Skinning must stay, or the depth wouldn't fit the moved vertices.
            var form = (batch.OnlyDepth ? ShaderVariant.Shadow : kind | batch.Needs) | (batch.Skinned ? ShaderVariant.Skinned : 0);
            var program = Prepare(batch.Shader, batch.Material, form, batch.Mirrored);
            // Overlays are pulled towards the camera to win against the surface they lie on. Depth
            // drawn in advance is pushed back a little, so that the color drawn later at the same
            // place passes the depth test.
            if (kind != ShaderVariant.Shadow)
                device.SetDepthOffset(batch.IsOverlay ? -1 : 0, batch.IsOverlay ? -16 : batch.OnlyDepth ? 2 : 0);
            // The shader counts from the start of the uploaded window, not of the list.
            program.SetFirstObject(device, batch.First - windowStart);
            program.SetLamps(device, batch.Lamps, lamps.Lamps);
            if (batch.Mesh is { } mesh)
            {
                if (mesh.Packed is { } packed)
                    program.SetMeshValues(device, packed.Units.Values);
                // The query is only ended if Begin has really started one.
                bool asks = batch.Asks is { } asking && SightOf(asking).Begin(gl);
                GpuMesh.Of(mesh, device).Draw(device, batch.Part, batch.Count);
                if (asks)
                    gl.EndQuery(QueryTarget.AnySamplesPassed);
                continue;
            }
            device.BindVertexArray(quadArray);
            // The offset is in bytes, with six indices of four bytes for each quad: quad 10 starts
            // at byte 240.
            gl.DrawElements(PrimitiveType.Triangles, (uint)batch.Count * 6, DrawElementsType.UnsignedInt,
                (void*)(batch.FirstQuad * 6 * sizeof(int)));
        }
    }

    /// <summary>
    /// A query object can only be used on the device that created it, so a renderer last drawn by
    /// another one gets a new one.
    /// </summary>
    OcclusionQuery SightOf(Renderer renderer) => renderer.Sight?.BelongsTo(device) == true ? renderer.Sight : renderer.Sight = new(device);

    ShaderProgram Prepare(Shader shader, Material material, ShaderVariant kind, bool turned)
    {
        var program = ShaderProgram.Of(shader, kind, device);
        program.Use(device);
        // Two reversals cancel out: a mirrored object in a mirror has the normal winding order
        // again.
        device.SetState((kind & ShaderVariant.Shadow) != 0 ? ShaderState.OnlyDepth : shader.State, turned != mirrored);
        program.Apply(material, device);
        return program;
    }

    /// <summary>
    /// Drivers limit how many objects a shader can access at the same time. If a batch is outside this range, the next range is uploaded.
    /// </summary>
    void MoveWindow(DrawList from, in Batch batch)
    {
        // Quads share one object. A batch doesn't know its number of bones, so 256 are assumed,
        // limited to the end of the list below.
        int last = batch.First + (batch.Mesh is null ? 1 : batch.Skinned ? 256 : batch.Count);
        int total = from.Objects.Length / 3;
        if (Math.Min(last, total) <= windowEnd)
            return;
        windowStart = batch.First;
        // With 65536 texels, 21845 objects fit. In a list of 30000, a batch of 1000 from object
        // 21000 on goes beyond the first window, so the next one holds 21000 to 29999.
        windowEnd = Math.Min(total, windowStart + objects.MaxTexels / 3);
        objects.Upload(from.Objects[(windowStart * 3)..(windowEnd * 3)]);
    }

    void UploadLamps()
    {
        // Some shader variants read the lights even if there are none.
        if (lamps.LampCount == 0 && !lampsUploaded)
            return;
        // When the last lamp disappears, the empty lists are uploaded once, so the shaders don't
        // keep the old lamps. After that, nothing is uploaded until there are lamps again.
        lampsUploaded = lamps.LampCount > 0;
        // Two vectors for each lamp, and at least those of one lamp, so the upload is never empty.
        lampBuffer.Upload<Vector4>(lamps.Lamps.AsSpan(0, Math.Max(1, lamps.LampCount) * 2));
        lampLists.Upload<int>(lamps.Lists.AsSpan(0, lamps.ListLength));
    }

    void UploadQuads(ReadOnlySpan<QuadVertex> vertices)
    {
        if (vertices.IsEmpty)
            return;
        // Makes sure that there are enough indices, with four vertices for each quad. The vertex
        // array already refers to the index buffer.
        device.QuadIndices(vertices.Length / 4);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, quadBuffer);
        fixed (QuadVertex* data = vertices)
            gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)(vertices.Length * sizeof(QuadVertex)), data, BufferUsageARB.StreamDraw);
    }

    void UploadFrame()
    {
        gl.BindBuffer(BufferTargetARB.UniformBuffer, frameBuffer);
        fixed (FrameValues* data = &frame)
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(FrameValues), data, BufferUsageARB.StreamDraw);
    }
}

/// <summary>
/// Values for all shaders that apply to the current image. Shaders/Common.glsl must contain the same fields in the same order.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct FrameValues
{
    /// <summary>
    /// All fields are matrices or vectors of four floats, so there are no gaps between them: 4 * 64
    /// + 16 * 16 = 512 bytes. A smaller field could shift everything after it in the shaders.
    /// </summary>
    internal Matrix4x4 View, Projection, ViewProjection, SunMatrix;
    internal Vector4 CameraPosition, CameraForward, Viewport;
    internal Vector4 SunDirection, SunColor, SecondDirection, SecondColor, AmbientColor, Shade;
    internal Vector4 FogColor, FogRange, Water, Cut, Time, LightCells, LightDepth;
}
