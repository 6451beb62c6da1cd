using Pavuro.Cubes;

namespace Pavuro.Content;

/// <summary>
/// Things that pass the camera and go off into the distance, with the spheres by which it is found out whether they are seen. Space adds one,
/// X takes one away, B lets the bands end elsewhere; the log tells what changes.
/// </summary>
static class CullingScene
{
    internal static IEnumerable<SceneObject> Build()
    {
        foreach (var thing in Daylight.Lawn())
            yield return thing;
        yield return new SceneObject("Passers-by") { Components = { new CullingApiTest() } };
    }
}

sealed class CullingApiTest : Component
{
    const float BaseDistance = 2.5f, OtherDistance = 10, Radius = 2, SecondsApart = 1.5f;

    readonly List<CullingSubscriberBase> subscribers = [];
    readonly Mesh ball = Shapes.Sphere(16, 10);
    readonly Material material = new("UnlitFade") { Color = "#FFB22480" };

    protected override void Start()
    {
        CullingApiWrapper.Init(0, Camera.Main!, BaseDistance);
        Subscribe();
    }

    protected override void Update()
    {
        if (Input.WentDown(Key.Space))
            Subscribe();
        if (Input.WentDown(Key.X) && subscribers.Count > 0)
        {
            int one = Random.Shared.Next(subscribers.Count);
            subscribers[one].Destroy();
            subscribers.RemoveAt(one);
        }
        if (Input.WentDown(Key.B))
            CullingApiWrapper.ChangeDistances(CullingApiWrapper.BaseDistance == BaseDistance ? OtherDistance : BaseDistance, Camera.Main!);
        for (int i = 0; i < subscribers.Count; i++)
            subscribers[i].Position = PlaceAt(Time.Now - i * SecondsApart);
        CullingApiWrapper.DebugVisualize(ball, material);
    }

    protected override void OnDestroy()
    {
        foreach (var subscriber in subscribers)
            subscriber.Destroy();
    }

    /// <summary>To and fro across the view, and out of it on both sides, ever nearer and farther.</summary>
    static Vector3 PlaceAt(float seconds) => new(MathF.Sin(seconds) * 25, Radius, 30 + MathF.Sin(seconds * 0.3f) * 27);

    void Subscribe() => subscribers.Add(new(Radius, PlaceAt(Time.Now), CullingApiWrapper.DebugCullingEvent));
}
