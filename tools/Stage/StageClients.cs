/*
 * Keeps client processes alive between scripts, because a running one can take its next script
 * over standard input. StageClients lends them out by their start options and ends the waiting
 * ones when disposed. A StageClient starts its process at the first Play and sends later turns to
 * it. A turn is over when both output streams have delivered the ready line, or when the process
 * ends.
 */
using System.Collections.Concurrent;
using System.Diagnostics;

namespace Pavuro.Stage;

/// <summary>Clients that wait for another script, by their start options.</summary>
sealed class StageClients : IDisposable
{
    /// <summary>
    /// The key is the options joined by spaces, so the same options in another order count as
    /// different.
    /// </summary>
    readonly ConcurrentDictionary<string, ConcurrentBag<StageClient>> waiting = new();

    internal StageClient Take(List<string> options) =>
        Waiting(options).TryTake(out var client) ? client : new(options, playsOn: true);

    internal void Return(List<string> options, StageClient client) => Waiting(options).Add(client);

    /// <summary><exception cref="InvalidOperationException">A client didn't end properly.</exception></summary>
    public void Dispose()
    {
        StageClient[] clients = [.. waiting.Values.SelectMany(alike => alike)];
        waiting.Clear();
        // Ends all clients at once and blocks until the last one has exited, instead of waiting
        // for them one by one.
        int[] codes = Task.WhenAll(clients.Select(client => client.End())).GetAwaiter().GetResult();
        if (codes.Any(code => code != 0))
            throw new InvalidOperationException($"Clients ended with the exit codes {string.Join(", ", codes)}.");
    }

    ConcurrentBag<StageClient> Waiting(List<string> options) => waiting.GetOrAdd(string.Join(' ', options), _ => []);
}

/// <summary>A client process that plays one or several scripts.</summary>
sealed class StageClient
{
    readonly List<string> options;
    /// <summary>
    /// Decides both whether standard input is redirected and whether the process gets "--more". End
    /// and a second Play need that input, so they work only if this is true.
    /// </summary>
    readonly bool playsOn;
    Process? process;
    /// <summary>
    /// Runs for the whole life of the process, across several turns, and gives its exit code.
    /// </summary>
    Task<int>? ended;
    TaskCompletionSource? ready;
    Action<string> tell = _ => { }, complain = _ => { };
    /// <summary>
    /// Streams that haven't delivered the ready line in this turn: 2 at the start, 0 when the turn
    /// is complete.
    /// </summary>
    int openStreams;

    /// <param name="playsOn">Whether the process stays for another script.</param>
    internal StageClient(List<string> options, bool playsOn) => (this.options, this.playsOn) = (options, playsOn);

    /// <summary>Whether the process can play another script.</summary>
    internal bool IsReady => playsOn && !process!.HasExited;

    /// <summary>Plays a script to its end. Returns 0 on success.</summary>
    internal async Task<int> Play(StageTurn turn, Action<string> tell, Action<string> complain)
    {
        (this.tell, this.complain) = (tell, complain);
        (ready, openStreams) = (new(TaskCreationOptions.RunContinuationsAsynchronously), 2);
        // Start runs up to its first await before it returns, so the process is already set when
        // the next turn arrives.
        if (process is null)
            ended = Start(turn);
        else
            turn.Write(process.StandardInput);
        // If the process ends before it is ready again, its exit code is the result, otherwise the
        // turn succeeded.
        return await Task.WhenAny(ready.Task, ended!) == ended ? await ended : 0;
    }

    internal void Kill() => process?.Kill();

    /// <summary>Ends the process. Returns 0 on success.</summary>
    internal Task<int> End()
    {
        process!.StandardInput.Close();
        return ended!;
    }

    async Task<int> Start(StageTurn turn)
    {
        var program = typeof(StageClient).Assembly;
        // If this program was started with "dotnet pavuro.dll", or is another one, the file has to be passed.
        bool isItself = Path.GetFileNameWithoutExtension(Environment.ProcessPath) == program.GetName().Name;
        var start = new ProcessStartInfo(isItself ? Environment.ProcessPath! : "dotnet")
            { RedirectStandardOutput = true, RedirectStandardError = true, RedirectStandardInput = playsOn };
        if (!isItself)
            start.ArgumentList.Add(Path.Combine(AppContext.BaseDirectory, program.GetName().Name + ".dll"));
        foreach (string argument in (IEnumerable<string>)[.. options, "--out", turn.Out, "--server", turn.ServerFolder,
            "--script", turn.Script])
            start.ArgumentList.Add(argument);
        if (playsOn)
            start.ArgumentList.Add("--more");
        VirtualScreen? screen = null;
        if (options.Contains(StageRunner.InWindow))
        {
            try
            {
                screen = VirtualScreen.Open();
            }
            catch (StageException missing)
            {
                complain(missing.Message);
                return 1;
            }
            (start.Environment["DISPLAY"], start.Environment["SDL_VIDEO_DRIVER"]) = (screen.Name, "x11");
        }
        // Keeps the screen open until this method returns, which is after the process has exited.
        using var _ = screen;
        process = Process.Start(start)!;
        // The lambda reads the field for each line, so output of a later turn goes to the listener
        // of that turn.
        process.OutputDataReceived += (_, line) => Pass(tell, line.Data);
        process.ErrorDataReceived += (_, line) => Pass(complain, line.Data);
        process.BeginOutputReadLine();
        process.BeginErrorReadLine();
        await process.WaitForExitAsync();
        return process.ExitCode;
    }

    /// <summary>
    /// Called for both streams, possibly at the same time, which is why the counter is decremented
    /// atomically. A null line marks the end of a stream and is dropped.
    /// </summary>
    void Pass(Action<string> listener, string? line)
    {
        if (line == StageTurn.Ready)
        {
            // Both streams are complete.
            if (Interlocked.Decrement(ref openStreams) == 0)
                ready!.SetResult();
        }
        else if (line is not null)
        {
            listener(line);
        }
    }
}
