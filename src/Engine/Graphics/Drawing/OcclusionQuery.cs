using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>An occlusion query: finds out whether any part of a renderer is visible, without waiting for the result.</summary>
sealed class OcclusionQuery(GraphicsDevice device) : GpuResource(device)
{
    readonly uint id = device.Gl.GenQuery();
    bool asked;

    /// <summary>The latest known result.</summary>
    internal bool WasSeen { get; private set; } = true;

    /// <summary>Returns false while the last result is pending.</summary>
    internal bool Begin(GL gl)
    {
        if (asked)
        {
            gl.GetQueryObject(id, QueryObjectParameterName.ResultAvailable, out int isThere);
            if (isThere == 0)
                return false;
            gl.GetQueryObject(id, QueryObjectParameterName.Result, out int seen);
            WasSeen = seen != 0;
        }
        gl.BeginQuery(QueryTarget.AnySamplesPassed, id);
        return asked = true;
    }

    protected override void Delete(GraphicsDevice device) => device.Gl.DeleteQuery(id);
}
