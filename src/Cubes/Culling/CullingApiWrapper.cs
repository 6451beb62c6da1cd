namespace Pavuro.Cubes;

/// <summary>
/// Tells who is in sight of the camera and near enough for its size. Everybody has a sphere here; what is seen of it, the subscriber
/// hears whenever that changes, for the first time right after it came.
/// </summary>
public static class CullingApiWrapper
{
    /// <summary>How far moving things are seen, whatever their size.</summary>
    public const int DynamicObjectsDistanceBand = 3, NpcDistanceBandOverride = 3;

    public const int InitialSphereCount = 10_000;

    const int ExtraSpheres = 1000;

    /// <summary>The radius below which a thing belongs into a band. In the same proportions the bands end.</summary>
    static readonly float[] sizes = [0.1f, 1, 3, 6, 12, 24, 28];

    static readonly List<ICullingSubscriber> cullingSubscribers = [];
    static Sphere[] spheres = new Sphere[ExtraSpheres];
    static SphereCulling? culling;

    /// <summary>Where the first band ends. The others follow from it.</summary>
    public static float BaseDistance { get; private set; } = 2.5f;

    public static int NumBoundSpheres => cullingSubscribers.Count;

    /// <summary>Distances are measured from it until somebody else is named.</summary>
    public static Camera? TargetCamera
    {
        get => culling?.Camera;
        set
        {
            if (culling is null)
                return;
            culling.Camera = value;
            culling.Reference = value.OrNone()?.Transform;
        }
    }

    public static void Init(int initialSphereCount, Camera camera, float newBaseDistance)
    {
        Destroy();
        Array.Resize(ref spheres, NumBoundSpheres + initialSphereCount + ExtraSpheres);
        culling = new() { Spheres = spheres, Count = NumBoundSpheres };
        culling.Changed += Dispatch;
        TargetCamera = camera;
        ChangeDistances(newBaseDistance, camera);
    }

    /// <summary>Moves all bands, and the end of the camera's view with them.</summary>
    public static void ChangeDistances(float newBaseDistance, Camera camera)
    {
        BaseDistance = newBaseDistance;
        float[] distances = Array.ConvertAll(sizes, size => size / sizes[0] * newBaseDistance);
        if (culling is not null)
            culling.Distances = distances;
        camera.Far = (distances[^1] + sizes[^1]) * 0.9f;
    }

    /// <summary>Draws what another camera sees: while it does, everything is told that it is in that one's sight.</summary>
    public static void RenderNow(Camera camera)
    {
        var (usual, reference) = (TargetCamera, culling?.Reference);
        TargetCamera = camera;
        culling?.Update();
        camera.RenderNow();
        TargetCamera = usual;
        culling?.Reference = reference;
        culling?.Update();
    }

    public static void SetDistanceReferencePoint(Transform transform) => culling?.Reference = transform;

    public static void Subscribe(ICullingSubscriber subscriber)
    {
        int index = NumBoundSpheres;
        if (index == spheres.Length)
        {
            Array.Resize(ref spheres, index + Math.Max(ExtraSpheres, index / 2));
            culling?.Spheres = spheres;
        }
        cullingSubscribers.Add(subscriber);
        spheres[index] = new(Vector3.Zero, 1);
        culling?.Count = NumBoundSpheres;
        subscriber.CullingIndex = index;
    }

    /// <summary>The last sphere moves into the gap.</summary>
    public static void UnSubscribe(ICullingSubscriber subscriber)
    {
        int index = subscriber.CullingIndex;
        if (index < 0)
        {
            Log.Error("Trying to unsubscribe object with no index");
            return;
        }
        spheres[index] = spheres[NumBoundSpheres - 1];
        culling?.RemoveAt(index);
        var last = cullingSubscribers[^1];
        last.CullingIndex = index;
        cullingSubscribers[index] = last;
        cullingSubscribers.RemoveAt(NumBoundSpheres - 1);
        subscriber.CullingIndex = -1;
    }

    /// <summary>Whether a thing that is seen as far as a band reaches is to be shown now.</summary>
    public static bool Visible(SphereChange change, int distanceBandIndex) => change.IsVisible && change.Band <= distanceBandIndex;

    /// <summary>How far a thing of that size is seen.</summary>
    public static int GetDistanceBand(float radius)
    {
        int band = 0;
        while (band < sizes.Length - 1 && !(radius < sizes[band]))
            band++;
        return band;
    }

    public static bool IsVisible(int index) => culling?.IsVisible(index) == true;

    /// <summary>The band in which a sphere is now; one more than there are beyond the last.</summary>
    public static int GetDistance(int index) => culling?.GetBand(index) ?? sizes.Length;

    /// <summary>Nobody is told any more.</summary>
    public static void Destroy()
    {
        culling?.Dispose();
        culling = null;
    }

    /// <summary>Nobody may listen on into the next session.</summary>
    public static void PostDestroyCleanup()
    {
        if (NumBoundSpheres > 0)
            Log.Warning($"{NumBoundSpheres} subscribers are never unsubscribing.");
        while (NumBoundSpheres > 0)
            UnSubscribe(cullingSubscribers[^1]);
    }

    /// <summary>Draws all spheres into the pictures of this frame.</summary>
    public static void DebugVisualize(Mesh ball, Material material)
    {
        foreach (var sphere in spheres.AsSpan(0, NumBoundSpheres))
            Graphics.DrawMesh(ball, Matrix4x4.CreateScale(sphere.Radius) * Matrix4x4.CreateTranslation(sphere.Center), material);
    }

    public static void DebugCullingEvent(SphereChange change) => Log.Info($"""
        cullingGroupEvent.
        currentDistance {change.Band}.
         previousDistance {change.PreviousBand}.
         hasBecomeVisible {change.HasBecomeVisible}.
         hasBecomeInvisible {change.HasBecomeInvisible}.
         isVisible {change.IsVisible}.
         wasVisible {change.WasVisible}.
        """);

    internal static ref Sphere SphereOf(ICullingSubscriber subscriber) => ref spheres[subscriber.CullingIndex];

    static void Dispatch(SphereChange change) => cullingSubscribers[change.Index].OnStateChanged(change);
}
