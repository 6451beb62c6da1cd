/*
 * Drives the game's cameras frame by frame for tests: the test moves an avatar, calls Pass or Run,
 * and then reads the result from View. Each pass runs the engine's loop first and the camera
 * manager after it. Input, loop, scenes and session are reached through static members, so a set
 * must be disposed before the next one is built.
 */
using Pavuro.Foundation;
using System.Numerics;
using Pavuro.Client.Cameras;
using Pavuro.Client.Items;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Cameras;

/// <summary>The main camera, an actor, and a set of cameras that follow it.</summary>
sealed class FilmSet : IDisposable
{
    /// <summary>
    /// Summed as a double, because many small steps added as floats would drift.
    /// </summary>
    double exactTime;

    public FilmSet(SceneObject? template = null)
    {
        // The property initializers have already run here, so Actor exists before the first frame
        // and before Initialize takes it.
        Input.Reset();
        Loop.Frame(0.02f);
        Loop.Frame(0.02f);
        Manager = CameraTemplates.MainCamera().Copy().Get<MainCameraManager>()!;
        Cameras = (template.OrNull() ?? CameraTemplates.Desktop()).Copy().Get<PlayCameras>()!;
        Cameras.Initialize(Actor);
        Input.CursorLocked = true;
    }

    public MainCameraManager Manager { get; }

    public PlayCameras Cameras { get; }

    public Actor Actor { get; } = new();

    /// <summary>Seconds since the first frame.</summary>
    public float Time => (float)exactTime;

    public Transform View => Manager.Transform;

    /// <summary>Runs one frame, with the mouse moved by the given pixels.</summary>
    public void Pass(double seconds, Vector2 mouse = default)
    {
        exactTime += seconds;
        if (mouse != default)
            Input.FeedMotion(mouse);
        Loop.Frame((float)seconds);
        Manager.UpdateCamera();
    }

    public void Run(double seconds, int framesPerSecond = 60)
    {
        // Rounds to whole frames, so 0.15 seconds at 60 frames per second gives 9 passes.
        for (int i = (int)Math.Round(seconds * framesPerSecond); i > 0; i--)
            Pass(1.0 / framesPerSecond);
    }

    public void Dispose()
    {
        Scenes.Clear();
        Input.Reset();
        SessionState.End();
    }
}

/// <summary>An avatar that only moves when a test moves it.</summary>
sealed class Actor : IFollowedAvatar
{
    public int Id => 1000;

    public Transform Transform { get; } = SceneObject.Create("Actor").Transform;

    public Vector3 VelocityRelative { get; set; }

    public bool IsInAir { get; set; }

    public float Transparency { get; private set; } = 1;

    public IFirstPersonItem? CurrentPickup { get; private set; }

    public SceneObject Torso { get; } = Visible("Torso");

    public void SetTransparency(float factor) => Transparency = factor;

    /// <summary>
    /// Null clears CurrentPickup and creates nothing; an item gets its pose before OnEquip is
    /// called.
    /// </summary>
    public void Hold(PickupItem? item)
    {
        CurrentPickup = item;
        if (item == null)
            return;
        var hand = SceneObject.Create("Hand", Transform.Object);
        item.FirstPersonTransform = SceneObject.Create("FirstPersonPose", hand).Transform;
        SceneObject.Create("Item", hand).Add(item).OnEquip();
    }

    static SceneObject Visible(string name)
    {
        var thing = SceneObject.Create(name);
        thing.Add(new MeshRenderer());
        return thing;
    }
}
