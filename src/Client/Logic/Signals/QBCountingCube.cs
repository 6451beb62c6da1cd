using Pavuro.Client.World;
using Pavuro.Cubes;

namespace Pavuro.Client.Logic;

/// <summary>Gives a signal after it got a number of them, and shows how many are still to come.</summary>
[Kind(WorldObjectType.CountingCube)]
public sealed class QBCountingCube : QBLogicObject
{
    const float CullingRadius = 2, ConnectorOffset = 1.5f;

    readonly QBCountingCubeObject cubeObject;

    public QBCountingCube(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) => cubeObject = (QBCountingCubeObject)Component!;

    public override Vector3 InputConnectorOffset => new(-ConnectorOffset, 0, 0);

    public override Vector3 OutputConnectorOffset => new(ConnectorOffset, 0, 0);

    public override void Initialize()
    {
        base.Initialize();
        SetupCulling(cubeObject.VisualObject, CullingRadius);
        ShowCount();
    }

    public override void Reset() => ShowCount();

    public override void OnInputStateChanged()
    {
        if (!InputState)
            return;
        ShowCount();
        cubeObject.AudioSource.Play();
    }

    /// <summary>Flat things lie close to the grid.</summary>
    public override Vector3 GetClosestGridPoint(float gridSize, Vector3 position) =>
        SharedCubeFunctions.GetClosestGridPoint(position, WorldRotation, gridSize, new(0, 1.1f, 0.3f));

    void ShowCount() => cubeObject.DigitManager.Number = (Logic as CounterLogic)?.Left ?? GetSetting<int>("startingValue");
}
