using Pavuro.Cubes;

namespace Pavuro.Content;

/// <summary>
/// Objects that pass the camera and move away, with the spheres that are used to cull them. Space adds one, X removes one, and B changes
/// the distance bands. The log lists all changes.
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

    /// <summary>Moves back and forth across the view and beyond both edges, at changing distances.</summary>
    static Vector3 PlaceAt(float seconds) => new(MathF.Sin(seconds) * 25, Radius, 30 + MathF.Sin(seconds * 0.3f) * 27);

    void Subscribe() => subscribers.Add(new(Radius, PlaceAt(Time.Now), CullingApiWrapper.DebugCullingEvent));
}
