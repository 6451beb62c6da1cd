using Silk.NET.OpenGL;

namespace Pavuro.Engine;

/// <summary>Asks the card whether anything of a renderer came through, without waiting for the answer: an occlusion query.</summary>
sealed class SightQuery(GraphicsDevice device) : GpuResource(device)
{
    readonly uint id = device.Gl.GenQuery();
    bool asked;

    /// <summary>As far as is known.</summary>
    internal bool WasSeen { get; private set; } = true;

    /// <summary>False while the last answer is on its way.</summary>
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
