using Pavuro.Client.GameModes;
using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Npcs;

/// <summary>Replaces an oculus while the world is being built. Shows the cubes of its body and the line of its patrol.</summary>
public sealed class AdvancedGhostIcon : Component
{
    const float DegreesPerSecond = 60;

    /// <summary>The parent of the copied body.</summary>
    public required Transform GhostBody { get; set; }

    public List<OculusTeamSceneObject> TeamIrisObjects { get; set; } = [];

    public required LineRangeIndicator LineRangeIndicator { get; set; }

    public static AdvancedGhostIcon Create(QBAdvancedGhost ghost, QBCubeModelInstance body)
    {
        var icon = TemplatePool.Instance.GhostEditorIconObject.Object.Copy(ghost.SceneObject).Get<AdvancedGhostIcon>()!;
        icon.LineRangeIndicator.Object.ActiveSelf = QBGameControllerBase.GameMode == QBGameMode.Edit;
        icon.CloneCubeMeshes(body);
        body.ChunksChanged += _ => icon.OrNull()?.CloneCubeMeshes(body);
        return icon;
    }

    public void SetRange(float radius) => LineRangeIndicator.SetRange(2 * radius);

    public void SetTeam(QBTeam team) => OculusTeamSceneObject.Show(TeamIrisObjects, team);

    protected override void Update() => GhostBody.Rotate(Vector3.UnitY, DegreesPerSecond * Time.Delta);

    void CloneCubeMeshes(QBCubeModelInstance body)
    {
        foreach (var old in GhostBody.Object.Children.ToArray())
            old.Destroy();
        Attach(body.PrototypeCubeModel.GetMesh());
        // Builders can click the cubes. Bodies, shots and cameras pass through this layer.
        Attach(body.PrototypeCubeModel.GetColliders(body, LayerUtil.GetLayerNumber(LayerFlags.Logic)));

        void Attach(SceneObject copy)
        {
            copy.SetParent(GhostBody.Object, keepWorldPose: false);
            copy.Transform.LocalScale = body.Scale;
        }
    }
}
