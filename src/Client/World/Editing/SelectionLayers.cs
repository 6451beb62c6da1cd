namespace Pavuro.Client.World;

/// <summary>The layers of selected objects, which cameras render differently.</summary>
public static class SelectionLayers
{
    static readonly (LayerFlags Normal, LayerFlags Selected)[] selectionLayers =
    [
        (LayerFlags.Default, LayerFlags.CamRotateTarget),
        (LayerFlags.Logic, LayerFlags.LogicSelected),
        (LayerFlags.Player, LayerFlags.PlayerSelected),
    ];

    /// <summary>Moves an object and everything below it between the normal and the selection layers.</summary>
    public static void SetLayerRecursively(Transform transform, bool select)
    {
        foreach (var (normal, selected) in selectionLayers)
        {
            var (from, to) = select ? (normal, selected) : (selected, normal);
            if (transform.Object.Layer != LayerOf(from))
                continue;
            transform.Object.Layer = LayerOf(to);
            break;
        }
        foreach (var child in transform.Object.Children)
            SetLayerRecursively(child.Transform, select);

        static int LayerOf(LayerFlags layer) => BitOperations.TrailingZeroCount((int)layer);
    }
}
