/*
 * Plays a builder's edits in the showroom world and checks what the client then displays:
 * visibility, rotation, renderers and light. xUnit creates a new instance for each test, so each
 * one starts its own game, joined in edit mode by the constructor and disposed of afterwards. A
 * test fetches a machine with First, changes it by a request or directly on the object, and lets
 * RunningGame advance until the change has arrived. Where no frames run between change and
 * assertion, the effect has to be immediate.
 */
using System.Numerics;
using Pavuro.Client.Avatars;
using Pavuro.Client.Cameras;
using Pavuro.Client.Editor;
using Pavuro.Client.Logic;
using Pavuro.Client.Session;
using Pavuro.Client.Tests.Session;
using Pavuro.Client.UI;
using Pavuro.Client.World;
using Pavuro.Engine;
using Pavuro.Model;
using Pavuro.Server;

namespace Pavuro.Client.Tests.Logic;

/// <summary>A builder, with the machines of the showroom.</summary>
public sealed class BuiltMachinesTest : IDisposable
{
    readonly RunningGame run = new(options => options.SampleWorld = Showroom.Create);

    public BuiltMachinesTest() => run.Join("One", QBGameMode.Edit);

    public void Dispose() => run.Dispose();

    [Fact]
    public void Rotator_LinkedToEnabler_StaysVisibleForBuilders()
    {
        var (enabler, rotator) = (First<QBObjectEnabler>(), First<QBRotator>());
        int model = rotator.CubeModel!.Id;
        // Brings the rotator into view first, so that the assertion after linking depends on the
        // link and not on distance.
        MainCameraManager.Instance.CurrentCamera!.FocusOnObject(rotator.CubeModel, 0, default, default);
        run.Until(() => rotator.Visible);
        QBGameControllerBase.OperationRequests.AddObjectLink(new() { ObjectConnectorWOID = enabler.Id, ObjectWOID = model });
        run.Until(() => enabler.ObjectLinkRefs.Exists(link => link.ObjectWOID == model));
        // The client knows the link by now. Two more frames give it the chance to hide the
        // rotator.
        run.Frames(2);
        Assert.True(rotator.Visible);
        // The enabler itself is deactivated, because it is far away. Its outline of the model must still be drawn.
        var parts = (QBObjectEnablerObject)enabler.Component!;
        Assert.Equal((false, true), (parts.VisualObject.IsActive, parts.ObjectEnabler.Object.IsActive));
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Rotator_LinkRemovedDuringPlaytest_IsVisibleAgain()
    {
        var (gate, enabler, rotator) = (First<QBAnd>(), First<QBObjectEnabler>(), First<QBRotator>());
        var requests = QBGameControllerBase.OperationRequests;
        requests.AddLink(new() { OutputWOID = gate.Id, InputWOID = enabler.Id });
        requests.AddObjectLink(new() { ObjectConnectorWOID = enabler.Id, ObjectWOID = rotator.CubeModel!.Id });
        // Both are needed before playing: an input that is off, so that the enabler hides its
        // target, and the object link, whose Id is read from index 0 later.
        run.Until(() => enabler is { InputState: false, ObjectLinkRefs.Count: 1 });
        // The condition itself calls EnterPlayMode, so the call is repeated with each poll until
        // the avatar is playing.
        run.Until(() =>
        {
            ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EnterPlayMode();
            return QBGameControllerBase.LocalPlayer.PlayAvatar is { CurrentState: AvatarRuntimeState.Playing };
        });
        // Eight units away, the rotator's meshes come into view. The next wait can thus tell
        // hiding by the enabler from mere distance.
        QBGameControllerBase.LocalPlayer.PlayAvatar!.SetTransform(rotator.WorldPosition - 8 * Vector3.UnitZ, Quaternion.Identity);
        run.Until(() => !rotator.Visible && rotator.MeshesInView.Count > 0);
        // Another builder continues to work.
        requests.RemoveObjectLink(enabler.ObjectLinkRefs[0].Id);
        run.Until(() => rotator.Visible, seconds: 10);
        Assert.Empty(run.TakeErrors());
    }

    [Fact]
    public void Rotators_SelectedTogetherAndReleased_ContinueRotating()
    {
        var first = First<QBRotator>();
        QBGameControllerBase.WOCM.CloneWorldObjectTree(first, localOwner: false, setAsPreviewItem: false, cloneToRootGroup: true);
        run.Until(() => All().Length == 2);
        foreach (var rotator in All())
            rotator.Select();
        // Taken while both are selected: ten frames with exactly this rotation show that selection
        // halts the rotator.
        var before = first.CubeModel!.WorldRotation;
        run.Frames(10);
        Assert.Equal(before, first.CubeModel.WorldRotation);
        foreach (var rotator in All())
            rotator.DeSelect();
        // The dot product is the cosine of half the angle between the two rotations, so a value
        // below 0.999 means a turn of more than about 5 degrees. Abs is needed because q and -q
        // are the same rotation.
        run.Until(() => MathF.Abs(Quaternion.Dot(before, first.CubeModel.WorldRotation)) < 0.999f, seconds: 10);

        static QBRotator[] All() => [.. QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBRotator>().OrderBy(wo => wo.Id)];
    }

    /// <summary>Builders couldn't find plates again that they had hidden from players.</summary>
    [Fact]
    public void PressurePlate_HiddenFromPlayers_KeepsFrameForBuilders()
    {
        var plate = First<QBPressurePlate>();
        var parts = (QBPressurePlateObject)plate.Component!;
        plate.PartialUpdateWOData(new() { { "hide", true } });
        // Exactly one renderer must stay enabled for the builder. Single also returns it, so that
        // the same renderer can be watched going off in play mode.
        var frame = Assert.Single(parts.MeshRenderers, renderer => renderer.Enabled);
        run.Until(() =>
        {
            ((DesktopEditModeController)QBGameControllerBase.EditModeUI!).EnterPlayMode();
            return !frame.Enabled;
        });
        Assert.Empty(run.TakeErrors());
    }

    /// <summary>After builders had dragged a node around, they saw the platform in another rotation than players.</summary>
    [Fact]
    public void Platform_PathBecomesVerticalAgain_HasRotationFromWorldData()
    {
        var first = First<QBMovingPlatformGroup>();
        SetPath(first, Vector3.UnitX);
        // Makes sure that the platform has really turned. Otherwise one that never turns could
        // pass the comparison below.
        Assert.NotEqual(Quaternion.Identity, first.Platform!.Rotation);
        // Copied while the path is still horizontal, so the loop covers both the group edited
        // before and one created with such a path.
        QBGameControllerBase.WOCM.CloneWorldObjectTree(first, localOwner: false, setAsPreviewItem: false, cloneToRootGroup: true);
        run.Until(() => All().Length == 2);
        foreach (var group in All())
        {
            SetPath(group, Vector3.UnitY);
            // The server's rotation for the same Id is the reference, and it must match exactly,
            // without any frames in between.
            Assert.Equal(run.AskServer(world => world.Find(group.Platform!.Id)!.Rotation), group.Platform!.Rotation);
        }

        static QBMovingPlatformGroup[] All() => [.. QBGameControllerBase.WOCM.WorldObjects.Values.OfType<QBMovingPlatformGroup>()];

        static void SetPath(QBMovingPlatformGroup group, Vector3 way)
        {
            var nodes = group.Children.OfType<QBMovingPlatformNode>().ToArray();
            nodes[1].Position = nodes[0].Position + 5 * way;
        }
    }

    /// <summary>Far from the center of the world, rounding errors used to turn it in any direction.</summary>
    [Fact]
    public void VerticalPlatform_RaisedInRotatedGroup_KeepsRotation()
    {
        var group = First<QBMovingPlatformGroup>();
        var nodes = group.Children.OfType<QBMovingPlatformNode>().ToArray();
        nodes[1].Position = nodes[0].Position + 5 * Vector3.UnitY;
        var rotation = group.Platform!.Rotation;
        for (int i = 0; i < 100; i++)
        {
            // Moves the group from (200.5, 30, 300.5) to (299.5, 30, 201.5), adding 45 to its
            // angle in each pass. The node is raised afterwards through its world position, so its
            // place in the group is derived from these large coordinates.
            group.WorldPosition = new(200.5f + i, 30, 300.5f - i);
            group.WorldRotation = Rotations.FromAngles(0, i * 45, 0);
            nodes[1].WorldPosition += Vector3.UnitY;
            Assert.Equal(rotation, group.Platform.Rotation);
        }
    }

    [Fact]
    public void FireLight_SettingsChanged_FollowsColorAndIntensity()
    {
        var fire = First<QBFire>();
        var light = ((FireObject)fire.Component!).Light;
        Set(1);
        float candle = light.Range;
        Set(12);
        // Twelve times the intensity only has to more than triple the range, which leaves the
        // exact formula open.
        Assert.True(light.Range > 3 * candle);
        Assert.Equal(new Color(0, 1, 0.5f), light.Color);

        void Set(float intensity) => fire.PartialUpdateWOData(new() { { "C", new[] { 0, 1, 0.5f } }, { "I", intensity } });
    }

    /// <summary>
    /// Throws if the world has no such object. With several, the choice is unspecified, so tests
    /// that clone a machine fetch it before.
    /// </summary>
    static T First<T>() where T : QBWorldObjectClient => QBGameControllerBase.WOCM.WorldObjects.Values.OfType<T>().First();
}
