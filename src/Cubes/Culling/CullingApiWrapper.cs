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

    /// <summary>Where the first band ends. The others follow from it.</summary>
    public static float BaseDistance => Present.BaseDistance;

    public static int NumBoundSpheres => Present.Subscribers.Count;

    /// <summary>Distances are measured from it until somebody else is named.</summary>
    public static Camera? TargetCamera
    {
        get => Present.Culling?.Camera;
        set
        {
            if (Present.Culling is not { } culling)
                return;
            culling.Camera = value;
            culling.Reference = value.OrNone()?.Transform;
        }
    }

    static Kept Present => SessionState.Get<Kept>();

    public static void Init(int initialSphereCount, Camera camera, float newBaseDistance)
    {
        var present = Present;
        present.Dispose();
        Array.Resize(ref present.Spheres, NumBoundSpheres + initialSphereCount + ExtraSpheres);
        present.Culling = new() { Spheres = present.Spheres, Count = NumBoundSpheres };
        present.Culling.Changed += change => present.Subscribers[change.Index].OnStateChanged(change);
        TargetCamera = camera;
        ChangeDistances(newBaseDistance, camera);
    }

    /// <summary>Moves all bands, and the end of the camera's view with them.</summary>
    public static void ChangeDistances(float newBaseDistance, Camera camera)
    {
        Present.BaseDistance = newBaseDistance;
        float[] distances = Array.ConvertAll(sizes, size => size / sizes[0] * newBaseDistance);
        Present.Culling?.Distances = distances;
        camera.Far = (distances[^1] + sizes[^1]) * 0.9f;
    }

    /// <summary>Draws what another camera sees: while it does, everything is told that it is in that one's sight.</summary>
    public static void RenderNow(Camera camera)
    {
        var culling = Present.Culling;
        var (usual, reference) = (TargetCamera, culling?.Reference);
        TargetCamera = camera;
        culling?.Update();
        camera.RenderNow();
        TargetCamera = usual;
        culling?.Reference = reference;
        culling?.Update();
    }

    public static void SetDistanceReferencePoint(Transform transform)
    {
        Present.Culling?.Reference = transform;
        SetWorkplace(null);
    }

    /// <summary>What the player works on, however far away: he sees it and what is near to it, until he is somebody else.</summary>
    public static void SetWorkplace(Transform? transform) => Present.Culling?.SecondReference = transform;

    public static void Subscribe(ICullingSubscriber subscriber)
    {
        var present = Present;
        int index = NumBoundSpheres;
        if (index == present.Spheres.Length)
        {
            Array.Resize(ref present.Spheres, index + Math.Max(ExtraSpheres, index / 2));
            present.Culling?.Spheres = present.Spheres;
        }
        present.Subscribers.Add(subscriber);
        present.Spheres[index] = new(Vector3.Zero, 1);
        present.Culling?.Count = NumBoundSpheres;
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
        var (subscribers, spheres) = (Present.Subscribers, Present.Spheres);
        // Who goes later than his session has no place any more.
        if (index < subscribers.Count && ReferenceEquals(subscribers[index], subscriber))
        {
            spheres[index] = spheres[subscribers.Count - 1];
            Present.Culling?.RemoveAt(index);
            subscribers[index] = subscribers[^1];
            subscribers[index].CullingIndex = index;
            subscribers.RemoveAt(subscribers.Count - 1);
        }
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

    public static bool IsVisible(int index) => Present.Culling?.IsVisible(index) == true;

    /// <summary>The band in which a sphere is now; one more than there are beyond the last.</summary>
    public static int GetDistance(int index) => Present.Culling?.GetBand(index) ?? sizes.Length;

    /// <summary>Draws all spheres into the pictures of this frame.</summary>
    public static void DebugVisualize(Mesh ball, Material material)
    {
        foreach (var sphere in Present.Spheres.AsSpan(0, NumBoundSpheres))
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

    /// <summary>Its owner hears in this frame what is seen of it, though that is as it was.</summary>
    internal static void TellAgain(ICullingSubscriber subscriber) => Present.Culling?.TellAgain(subscriber.CullingIndex);

    internal static ref Sphere SphereOf(ICullingSubscriber subscriber) => ref Present.Spheres[subscriber.CullingIndex];

    sealed class Kept : IDisposable
    {
        public readonly List<ICullingSubscriber> Subscribers = [];
        public Sphere[] Spheres = new Sphere[ExtraSpheres];
        public SphereCulling? Culling;
        public float BaseDistance = 2.5f;

        /// <summary>Nobody is told any more.</summary>
        public void Dispose()
        {
            Culling?.Dispose();
            Culling = null;
        }
    }
}
