using Pavuro.Client.Session;
using Pavuro.Client.World;

namespace Pavuro.Client.Editor;

/// <summary>Access to the editor's draw plane. Without one, picking finds nothing and all actions are ignored.</summary>
public static class DrawPlane
{
    static WorldEditorDrawPlane? Plane => SessionState.Find<WorldEditorDrawPlane>().OrNull();

    public static bool IsDrawPlaneActive => Plane.OrNull() is { Active: true };

    /// <summary>The layer of cells below or next to the plane.</summary>
    public static int Altitude => Plane.OrNull()?.Altitude ?? 0;

    public static DrawPlaneAxis Orientation
    {
        get => Plane.OrNull()?.Orientation ?? DrawPlaneAxis.Y;
        set => Plane.OrNull()?.Orientation = value;
    }

    /// <summary>A point on the plane, in world space.</summary>
    public static Vector3 Position => Plane.OrNull()?.Transform.Position ?? Vector3.Zero;

    /// <summary>Attaches a hidden plane to the terrain.</summary>
    public static void Initialize()
    {
        Plane.OrNull()?.Object.Destroy();
        if (QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is not { } terrain)
            return;
        var plane = SessionState.Set(TemplatePool.Instance.DrawPlaneObject.Copy().Get<WorldEditorDrawPlane>()!);
        plane.ReturnTo(terrain.SceneObject);
        plane.Active = false;
    }

    /// <summary>The point under the pointer, in world space.</summary>
    public static bool Pick(out Vector3 point)
    {
        point = default;
        return IsDrawPlaneActive && !EditModeObjectPicker.IsPointerElsewhere && Pick(EditModeObjectPicker.PointerRay, out point);
    }

    public static bool Pick(in Ray ray, out Vector3 point)
    {
        point = default;
        return Plane.OrNull() is { Active: true } shown && shown.Pick(ray, out point);
    }

    /// <summary>The cell under the pointer that touches the plane on the side facing the camera.</summary>
    public static bool GetCubePosOnDrawplane(out IntVector cell)
    {
        cell = default;
        return Pick(out var point) && Plane!.GetCubePosOnDrawplane(point, out cell);
    }

    /// <summary>Moves the plane to the origin of a model that is being edited, until it is returned.</summary>
    public static void DrawPlaneToModel(SceneObject model) => Plane.OrNull()?.GoTo(model);

    /// <summary>Moves the plane back to its previous position on the terrain.</summary>
    public static void ReturnDrawPlaneToLandscape()
    {
        if (Plane.OrNull() is { } shown && QBGameControllerBase.WOCM.GetSingletonWorldObject<QBCubeModelPrototypeTerrain>() is { } terrain)
            shown.ReturnTo(terrain.SceneObject);
    }

    /// <summary>Hides the plane, or shows it near the builder or at the origin of the edited model.</summary>
    public static void ToggleDrawPlane() => Plane.OrNull()?.Toggle();

    public static void HideDrawPlane()
    {
        if (IsDrawPlaneActive)
            ToggleDrawPlane();
    }

    /// <param name="direction">The number of cells to move along the plane's normal.</param>
    public static void MoveDrawPlane(int direction) => Plane.OrNull()?.MoveDrawPlane(direction);
}

/// <summary>The direction of the plane's normal, in model space.</summary>
public enum DrawPlaneAxis
{
    X = 0,

    /// <summary>The plane is horizontal.</summary>
    Y = 1,
    Z = 2,
}
