namespace Pavuro.Cubes;

/// <summary>
/// Notifies subscribers when their bounding sphere becomes visible to the camera or invisible, depending on distance and size. The first
/// notification comes immediately after subscribing.
/// </summary>
public static class CullingApiWrapper
{
    /// <summary>The maximum distance band of moving objects, independent of their size.</summary>
    public const int DynamicObjectsDistanceBand = 3, NpcDistanceBandOverride = 3;

    public const int InitialSphereCount = 10_000;

    const int ExtraSpheres = 1000;

    /// <summary>Objects with a smaller radius belong to the band. The distances of the bands have the same proportions.</summary>
    static readonly float[] sizes = [0.1f, 1, 3, 6, 12, 24, 28];

    /// <summary>The end of the first distance band. The others depend on it.</summary>
    public static float BaseDistance => Present.BaseDistance;

    public static int NumBoundSpheres => Present.Subscribers.Count;

    /// <summary>Also becomes the reference for distances, until another one is set.</summary>
    public static Camera? TargetCamera
    {
        get => Present.Culling?.Camera;
        set
        {
            if (Present.Culling is not { } culling)
                return;
            culling.Camera = value;
            culling.Reference = value.OrNull()?.Transform;
        }
    }

    static PerSession Present => SessionState.Get<PerSession>();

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

    /// <summary>Changes all distance bands, and the camera's far plane with them.</summary>
    public static void ChangeDistances(float newBaseDistance, Camera camera)
    {
        Present.BaseDistance = newBaseDistance;
        float[] distances = Array.ConvertAll(sizes, size => size / sizes[0] * newBaseDistance);
        Present.Culling?.Distances = distances;
        camera.Far = (distances[^1] + sizes[^1]) * 0.9f;
    }

    /// <summary>Renders another camera. During this, visibility is computed for that camera.</summary>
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

    /// <summary>
    /// The object that the player edits, at any distance: it and its surroundings stay visible. Reset when the player changes to another
    /// body.
    /// </summary>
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

    /// <summary>The last sphere fills the gap.</summary>
    public static void UnSubscribe(ICullingSubscriber subscriber)
    {
        int index = subscriber.CullingIndex;
        if (index < 0)
        {
            Log.Error("Trying to unsubscribe object with no index");
            return;
        }
        var (subscribers, spheres) = (Present.Subscribers, Present.Spheres);
        // Subscribers that outlive their session no longer have an index.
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

    /// <summary>Whether an object with the given maximum distance band should be shown now.</summary>
    public static bool Visible(SphereChange change, int distanceBandIndex) => change.IsVisible && change.Band <= distanceBandIndex;

    /// <summary>The maximum distance band for objects of the given size.</summary>
    public static int GetDistanceBand(float radius)
    {
        int band = 0;
        while (band < sizes.Length - 1 && !(radius < sizes[band]))
            band++;
        return band;
    }

    public static bool IsVisible(int index) => Present.Culling?.IsVisible(index) == true;

    /// <summary>The current distance band of a sphere. Beyond the last band, the number of bands.</summary>
    public static int GetDistance(int index) => Present.Culling?.GetBand(index) ?? sizes.Length;

    /// <summary>Draws all spheres in this frame.</summary>
    public static void DebugVisualize(Mesh sphereMesh, Material material)
    {
        foreach (var sphere in Present.Spheres.AsSpan(0, NumBoundSpheres))
            Graphics.DrawMesh(sphereMesh, Matrix4x4.CreateScale(sphere.Radius) * Matrix4x4.CreateTranslation(sphere.Center), material);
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

    /// <summary>Notifies the subscriber again in this frame, even without a change.</summary>
    internal static void TellAgain(ICullingSubscriber subscriber) => Present.Culling?.TellAgain(subscriber.CullingIndex);

    internal static ref Sphere SphereOf(ICullingSubscriber subscriber) => ref Present.Spheres[subscriber.CullingIndex];

    sealed class PerSession : IDisposable
    {
        public readonly List<ICullingSubscriber> Subscribers = [];
        public Sphere[] Spheres = new Sphere[ExtraSpheres];
        public SphereCulling? Culling;
        public float BaseDistance = 2.5f;

        /// <summary>Stops notifications.</summary>
        public void Dispose()
        {
            Culling?.Dispose();
            Culling = null;
        }
    }
}
