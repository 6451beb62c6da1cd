/*
 * Holds what a jetpack is apart from its flight: variant, limits, cube hull and the handling of
 * hits. The variant byte in its data selects the template and documentation and takes part in
 * package comparison. When an avatar enters, the seat is closed to others and the wearer's shots
 * are told to ignore the jetpack. CreateLocalObjects then supplies the object that flies it, which
 * reads the parameters and writes JetMode.
 */
using Pavuro.Client.Avatars;
using Pavuro.Client.Items;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Vehicles;

/// <summary>Lets its wearer fly. It can only be worn once: after the wearer leaves, it flies on alone until it overheats.</summary>
[Kind(WorldObjectType.JetPack)]
public sealed partial class QBJetPack : QBVehicleBase
{
    const string CubeModel = "JetPackCubeModel";

    readonly JetPackParameters parameters;

    public QBJetPack(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects)
    {
        JetMode = RuntimeDataVariables.New("jetMode", 1, writeThrough: false);
        // Relies on the base constructor having set up SceneObject, and on the template carrying
        // this component.
        parameters = SceneObject.Get<JetPackParameters>()!;
    }

    public QBRuntimeDataVariable JetMode { get; }

    public override QBWorldObjectDocumentationType DocumentationType => Variant switch
    {
        JetPackType.JetPack => QBWorldObjectDocumentationType.SmallJetpack,
        JetPackType.JetPackDeluxe => QBWorldObjectDocumentationType.BigJetpack,
        _ => 0,
    };

    public override bool LeavesHandsFree => true;

    protected override SceneObject? Template => TemplatePool.JetPackTemplateLUT[Variant].Object;

    protected override (float Damage, float Radius, float Shockwave, Vector3 Place) Blast => (10, 5, 1000, new(0, 0, -1));

    /// <summary>
    /// The cast accepts any byte; one without a name reaches the default arm of DocumentationType.
    /// </summary>
    JetPackType Variant => (JetPackType)Data!.GetDataValue<byte>("jetPackType");

    QBAvatar? Wearer => GetChild<QBAvatar>();

    /// <summary>
    /// Passes hits on to the wearer. Explosions and whole-body strikes also reach the wearer directly, but fires only notice the jetpack.
    /// </summary>
    public override void ReceiveInteractionPackage(InteractionData data, QBPlayer? player)
    {
        // With a wearer, the two excluded package types are dropped unless they are fire, as the
        // wearer would otherwise be hit twice.
        if (Wearer is not { } wearer)
            base.ReceiveInteractionPackage(data, player);
        else if (data.PlayerKilledByType == PlayerKilledByType.Fire || data.InteractionType
            is not (InteractionPackageType.ProximityDamageAndImpulse or InteractionPackageType.AdvancedGhostBodyRotateWeaponPackage))
            wearer.ReceiveInteractionPackage(data, player);
    }

    /// <summary>
    /// Other contexts get fixed bounds that don't change with the edited cubes.
    /// </summary>
    public override Bounds GetLocalBounds(BoundsContext boundsContext) =>
        boundsContext == BoundsContext.Default ? base.GetLocalBounds(boundsContext) : new(Vector3.Zero, new(2));

    /// <summary>
    /// Another variant or kind of object fails first, before the base comparison can touch
    /// insertedByProfileID.
    /// </summary>
    public override bool CompareWithPavuroPackage(QBWorldObjectClient wo, PavuroPackageClient package, ref int insertedByProfileID) =>
        (wo as QBJetPack)?.Variant == Variant && base.CompareWithPavuroPackage(wo, package, ref insertedByProfileID);

    protected override EditableCubeModelWrapper? WrapHull() => GetChild(CubeModel) is QBCubeModelInstance model
        ? new(model, parameters.LowerCubeConstraint, parameters.UpperCubeConstraint, parameters.MinNumberOfCubes) : null;

    protected override void VehicleEntered(QBAvatar vehicleUser)
    {
        Seats.EnterVehicleDisabled = true;
        // The wearer's shots must pass through the jetpack.
        vehicleUser.PickupOwner.AdditionalIgnoreWOIDS = WorldIDsRecursive();
    }

    protected override LocalObjectsBase CreateLocalObjects(VehicleSeatBase seat, QBAvatarLocal vehicleUser) =>
        new LocalObjectsJetPack(this, vehicleUser, seat);

    public enum JetPackType : byte
    {
        JetPack = 0,
        JetPackDeluxe = 1,
    }

    /// <summary>The state of the jets that all clients show.</summary>
    public enum JetModeType : byte
    {
        /// <summary>
        /// JetMode carries these numbers as bytes, so they must stay the same for all clients.
        /// </summary>
        Off = 0,
        On = 1,
        Overheating = 2,
        NotSet = 3,
    }
}
