using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Avatar;

/// <summary>A player's figure in play, with the values that its owner shares with the others.</summary>
public abstract class QBAvatar : QBGroup
{
    BoneAnimation? figure;

    protected QBAvatar(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        Health = RuntimeDataVariables.New<float>("health", 0.2f, writeThrough: false);
        MaxHealth = RuntimeDataVariables.New<int>("maxHealth", 0, writeThrough: true);
        Shield = RuntimeDataVariables.NewClampedFloat("shield", 0.2f, writeThrough: false, 0, 100);
        IsFiring = RuntimeDataVariables.New("isFiring", 0, writeThrough: false);
        Modifiers = RuntimeDataVariables.New("modifiers", 1, writeThrough: false);
        CurrentItem = RuntimeDataVariables.New("currentItem", 0, writeThrough: true);
        SpawnRoleModeTypes = RuntimeDataVariables.New("spawnRoleModeType", 0, writeThrough: true);
        Animation = RuntimeDataVariables.New("animation", 0, writeThrough: false);
        LimbRotationRuntimeData = new(RuntimeDataVariables);
        Size = RuntimeDataVariables.NewClampedFloat("size", 0, writeThrough: true, 0.01f, 10);
    }

    public QBRuntimeDataVariableT<float> Health { get; }

    public QBRuntimeDataVariableT<int> MaxHealth { get; }

    public QBRuntimeDataVariableClampedFloat Shield { get; }

    public QBRuntimeDataVariable IsFiring { get; }

    public QBRuntimeDataVariable Modifiers { get; }

    /// <summary>What it holds.</summary>
    public QBRuntimeDataVariable CurrentItem { get; }

    public QBRuntimeDataVariable SpawnRoleModeTypes { get; }

    public QBRuntimeDataVariable Animation { get; }

    public LimbRotationRuntimeData LimbRotationRuntimeData { get; }

    public QBRuntimeDataVariableClampedFloat Size { get; }

    /// <summary>In units a second, as its feet feel it.</summary>
    public abstract Vector3 VelocityRelative { get; }

    /// <summary>Whether its steps are to be heard.</summary>
    public virtual bool IsOnFoot => true;

    protected abstract bool IsLocal { get; }

    /// <summary>Players pass through each other.</summary>
    public override void Initialize()
    {
        base.Initialize();
        LayerUtil.SetLayerRecursively(Transform, LayerUtil.GetLayerNumber(LayerFlags.Player));
        SceneObject.Add(new FigureMovement());
        figure = SceneObject.GetBelow<BoneAnimation>();
        figure.OrNone()?.Attach(this, IsLocal);
        Animation.OnChange += OnAnimationChange;
        OnAnimationChange(Animation.Value);
    }

    /// <summary>It plays, is dead, or isn't seen because its player is in the lobby.</summary>
    public bool IsInMode(SpawnRoleModeType mask) => ((SpawnRoleModeType)(int)SpawnRoleModeTypes.Value! & mask) != 0;

    public override IRide? FindRide(Vector3 position, int serverMilliseconds, IRide? before) =>
        QBGameControllerBase.WOCM.MoveableController.FindRide(position, serverMilliseconds, (before as Ride)?.Mover);

    /// <summary>It has left the vehicle in which it sat.</summary>
    public virtual void OnLeaveVehicle() => SceneObject.SetParent(Group?.SceneObject);

    protected void ShowFigure(bool shown) => figure.OrNone()?.Object.SetActive(shown);

    void OnAnimationChange(object? record) => figure.OrNone()?.AnimationChangeHandler(record);
}
