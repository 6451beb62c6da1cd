using Pavuro.Client.World;

namespace Pavuro.Client.Logic;

/// <summary>Outputs a signal after receiving a given number of signals, and shows how many are left.</summary>
[Kind(WorldObjectType.CountingCube)]
public sealed class QBCountingCube : QBLogicObject
{
    const float CullingRadius = 2, ConnectorOffset = 1.5f;

    readonly QBCountingCubeObject cubeObject;

    public QBCountingCube(WorldObjectTable data, WorldObjectMap worldObjects) : base(data, worldObjects) =>
        cubeObject = (QBCountingCubeObject)Component!;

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
        if (IsNews)
            cubeObject.AudioSource.Play();
    }

    /// <summary>Flat objects are placed close to the grid.</summary>
    protected override Vector3 GridSize => new(0, 1.1f, 0.3f);

    void ShowCount() => cubeObject.DigitManager.Number = (InputSignalReceiver as CounterLogic)?.Left ?? GetSetting<int>("startingValue");
}

public sealed class QBCountingCubeObject : ObjectTemplate
{
    public required SceneObject VisualObject { get; set; }

    /// <summary>Played at each step.</summary>
    public required AudioSource AudioSource { get; set; }

    public required QBCountingCubeDigits DigitManager { get; set; }
}

/// <summary>The numbers on both sides of a counting cube.</summary>
public sealed class QBCountingCubeDigits : Component
{
    /// <summary>Tens digit.</summary>
    public required QBCountingCubeDigit FrontFirst { get; set; }

    public required QBCountingCubeDigit FrontSecond { get; set; }

    public required QBCountingCubeDigit BackFirst { get; set; }

    public required QBCountingCubeDigit BackSecond { get; set; }

    public int Number
    {
        set
        {
            FrontFirst.Number = BackFirst.Number = value / 10 % 10;
            FrontSecond.Number = BackSecond.Number = value % 10;
        }
    }
}

/// <summary>One of the four digits on a counting cube.</summary>
public sealed class QBCountingCubeDigit : Component
{
    /// <summary>Its texture contains the ten digits in one column.</summary>
    public required Material CountingCubeDigitMaterial { get; set; }

    public int Number
    {
        set
        {
            var material = Get<MeshRenderer>()!.Material;
            material.SetTextureOffset(material.GetTextureOffset() with { Y = value / -10f });
        }
    }

    protected override void OnCreate() => Get<MeshRenderer>()!.SharedMaterial = CountingCubeDigitMaterial;
}
