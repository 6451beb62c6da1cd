using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>How the editor reaches the draw plane. Without one, nothing is under the pointer and nothing happens.</summary>
public static class DrawPlane
{
    static WorldEditorDrawPlane? Plane => SessionState.Find<WorldEditorDrawPlane>().OrNone();

    public static bool IsDrawPlaneActive => Plane.OrNone() is { Active: true };

    /// <summary>The layer of cells below or beside the plane.</summary>
    public static int Altitude => Plane.OrNone()?.Altitude ?? 0;

    public static DrawPlaneAxis Orientation
    {
        get => Plane.OrNone()?.Orientation ?? DrawPlaneAxis.Y;
        set => Plane.OrNone()?.Orientation = value;
    }

    /// <summary>A point on it, in the world.</summary>
    public static Vector3 Position => Plane.OrNone()?.Transform.Position ?? Vector3.Zero;

    /// <summary>Hangs a plane on the terrain, hidden.</summary>
    public static void Initialize()
    {
        Plane.OrNone()?.Object.Destroy();
        if (QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is not { } terrain)
            return;
        var plane = SessionState.Set(TemplatePool.Instance.DrawPlaneObject.Copy().Get<WorldEditorDrawPlane>()!);
        plane.ReturnTo(terrain.SceneObject);
        plane.Active = false;
    }

    /// <summary>The point under the pointer, in the world.</summary>
    public static bool Pick(out Vector3 point)
    {
        point = default;
        return IsDrawPlaneActive && !Interface.IsPointerOver && Pick(EditModeObjectPicker.PointerRay, out point);
    }

    public static bool Pick(in Ray ray, out Vector3 point)
    {
        point = default;
        return Plane.OrNone() is { Active: true } shown && shown.Pick(ray, out point);
    }

    /// <summary>The cell under the pointer that touches the plane on the side from which it is seen.</summary>
    public static bool GetCubePosOnDrawplane(out IntVector cell)
    {
        cell = default;
        return Pick(out var point) && Plane!.GetCubePosOnDrawplane(point, out cell);
    }

    /// <summary>A model is built now: the plane lies at its origin until it returns.</summary>
    public static void DrawPlaneToModel(SceneObject model) => Plane.OrNone()?.GoTo(model);

    /// <summary>Back to where it lay on the terrain.</summary>
    public static void ReturnDrawPlaneToLandscape()
    {
        if (Plane.OrNone() is { } shown && QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is { } terrain)
            shown.ReturnTo(terrain.SceneObject);
    }

    /// <summary>Shows it near the builder, or at the origin of the model that he works on; or hides it.</summary>
    public static void ToggleDrawPlane() => Plane.OrNone()?.Toggle();

    public static void HideDrawPlane()
    {
        if (IsDrawPlaneActive)
            ToggleDrawPlane();
    }

    /// <param name="direction">Cells along its normal.</param>
    public static void MoveDrawPlane(int direction) => Plane.OrNone()?.MoveDrawPlane(direction);
}

/// <summary>Where the plane's normal points, in its model.</summary>
public enum DrawPlaneAxis
{
    X = 0,

    /// <summary>The plane lies level.</summary>
    Y = 1,
    Z = 2,
}
