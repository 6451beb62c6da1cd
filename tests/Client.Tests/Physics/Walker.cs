/*
 * Wraps an AvatarMotor on a body of its own and feeds it direction, rotation and jump through
 * IMotorAPI. There are two ways to move it: Step and Walk advance the clocks and the motor
 * directly, while StepsWithLoop lets the Stepper component do it in the fixed steps of Loop.Frame.
 * Use one of them at a time, or the motor takes extra steps.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Roles;
using Pavuro.Content;
using Pavuro.Engine;

namespace Pavuro.Client.Tests.Physics;

/// <summary>The body of a player that tests control, moved by its own steps or by those of the engine.</summary>
sealed class Walker : IMotorAPI, IDisposable
{
    readonly SceneObject body = SceneObject.Create("Walker");

    public Walker(Vector3 feet, MotorSurroundings? surroundings = null, WorldObjectSkillDataManager? skills = null)
    {
        body.Transform.Position = feet;
        Interactable = body.Add(new OfflineBody());
        Motor = body.Add(new AvatarMotor { LooksForParent = false });
        body.Add(new Stepper { Walker = this });
        Motor.Init(Interactable, new(0, AvatarMotor.Height / 2, 0), null, skills ?? new(), surroundings);
    }

    public AvatarMotor Motor { get; }

    public OfflineBody Interactable { get; }

    public Vector3 Feet
    {
        get => Motor.Controller.Transform.Position;
        // The body is moved first, then the motor resets itself to continue from there.
        set
        {
            body.Transform.Position = value;
            Motor.Reset();
        }
    }

    /// <summary>The position of the visible avatar.</summary>
    public Vector3 Seen => body.Transform.Position;

    public Vector3 Direction { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    public bool Jump { get; set; }

    public bool StepsWithLoop { get; set; }

    /// <summary>The highest position of the feet in steps of the engine.</summary>
    public float Highest { get; private set; }

    public void Step()
    {
        // Imitates a fixed step of the engine: both clocks advance before the motor runs, and the
        // flag is set just for that time.
        Time.inFixedStep = true;
        Time.fixedClock += Time.FixedDelta;
        Time.frameClock += Time.FixedDelta;
        Motor.FixedUpdateFunction(this);
        Time.inFixedStep = false;
    }

    public void Walk(Vector3 direction, float seconds, bool jump = false)
    {
        (Direction, Jump) = (direction, jump);
        // A started step counts as a whole one, and 0 seconds take none. Direction and Jump keep
        // their values afterwards.
        for (int i = 0; i < seconds / Time.FixedDelta; i++)
            Step();
    }

    public void Dispose()
    {
        body.Destroy();
        Loop.Frame(0);
    }

    sealed class Stepper : Component
    {
        internal Walker Walker = null!;

        protected internal override void FixedUpdate()
        {
            if (!Walker.StepsWithLoop)
                return;
            Walker.Motor.FixedUpdateFunction(Walker);
            Walker.Highest = MathF.Max(Walker.Highest, Walker.Feet.Y);
        }
    }
}
