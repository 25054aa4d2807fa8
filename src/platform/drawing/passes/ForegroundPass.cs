using System.Numerics;
using System.Runtime.CompilerServices;
using Silk.NET.OpenGL;

namespace Kestrum.Platform;

/// <summary>
/// Tells the processor how far one sees in each picture. It asks when the next one begins and takes the newest answer there
/// is, so that neither waits for the card. Without one the picture lies in reach anyway, and is looked at here.
/// </summary>
sealed unsafe class ForegroundPass(Gpu gpu)
{
    struct Answer
    {
        public uint Buffer;
        public nint Finished;
        public ViewPoint View;
        public long Frame;
    }

    // A whole picture would not stay at hand until it is looked at.
    const int RowsAtOnce = 10;

    const int Size = Foreground.Columns * Foreground.Rows * sizeof(float);

    readonly ScreenPass farthest = new(gpu, "foreground.glsl");
    readonly Target blocks = new(gpu, Foreground.Columns, Foreground.Rows, InternalFormat.R32f);
    readonly Answer[] answers = new Answer[3];
    readonly Foreground foreground = new();
    readonly (int First, int End)[] columns = new (int, int)[Foreground.Columns];
    float[] depths = [], lowest = [];
    int last, narrowest;
    bool isDrawn;

    /// <summary>Of the last pictures; null when they tell nothing about one from here.</summary>
    public Foreground? SeenFrom(in ViewPoint from, Drawing drawing)
    {
        if (isDrawn) Ask();
        isDrawn = false;
        for (int i = 0; i < answers.Length; i++)
            if (TryTake(ref answers[(last + answers.Length - i) % answers.Length])) break;
        Foreground? seen = foreground.SeenFrom(from, drawing.Frame, answers[last].Frame);
        seen?.Uncover(drawing.Moved, drawing.Gone, drawing.Companions);
        return seen;
    }

    public void Draw(Target scene, in ViewPoint view, long frame)
    {
        last = (last + 1) % answers.Length;
        (answers[last].View, answers[last].Frame) = (view, frame);
        if (gpu.IsSoftware)
        {
            Look(scene);
            foreground.Renew(view, frame);
            return;
        }
        blocks.Begin();
        farthest.Draw(scene.Depth, new Vector4(Foreground.Columns, Foreground.Rows, 0, 0));
        isDrawn = true;
    }

    /// <summary>What foreground.glsl does, in a tenth of its time.</summary>
    void Look(Target scene)
    {
        (int width, int height) = (scene.Width, scene.Height);
        int most = Covered(RowsAtOnce - 1, Foreground.Rows, height).End + 1;
        if (lowest.Length != width || depths.Length != width * most)
        {
            (depths, lowest) = (new float[width * most], new float[width]);
            narrowest = width;
            for (int column = 0; column < Foreground.Columns; column++)
            {
                columns[column] = Covered(column, Foreground.Columns, width);
                narrowest = Math.Min(narrowest, columns[column].End - columns[column].First);
            }
        }
        scene.Begin();
        for (int begun = 0; begun < Foreground.Rows; begun += RowsAtOnce)
        {
            int from = Covered(begun, Foreground.Rows, height).First, to = Covered(begun + RowsAtOnce - 1, Foreground.Rows, height).End;
            fixed (float* into = depths) gpu.Gl.ReadPixels(0, from, (uint)width, (uint)(to - from), PixelFormat.DepthComponent, PixelType.Float, into);
            for (int row = begun; row < begun + RowsAtOnce; row++) Look(row, from, width, height);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // translated ahead it would take three times as long until somebody has played for a while
    void Look(int row, int begun, int width, int height)
    {
        (int first, int end) = Covered(row, Foreground.Rows, height);
        depths.AsSpan((first - begun) * width, width).CopyTo(lowest);
        for (int line = first + 1; line < end; line++) TakeLower(lowest, depths.AsSpan((line - begun) * width, width));
        // Each becomes the lowest of so many that follow, until two of them cover the width of a block.
        int reach = 1;
        for (; reach * 2 <= narrowest; reach *= 2) TakeLower(lowest, lowest.AsSpan(reach));
        for (int column = 0; column < Foreground.Columns; column++)
        {
            (int left, int right) = columns[column];
            (float farthest, float other) = (lowest[left], lowest[right - reach]);
            if (other < farthest) farthest = other;
            foreground.Depths[row * Foreground.Columns + column] = farthest > FaceState.BeforeAll ? 0 : farthest;
        }
    }

    static void TakeLower(Span<float> lowest, ReadOnlySpan<float> line)
    {
        int i = 0;
        for (; i + Vector<float>.Count <= line.Length; i += Vector<float>.Count)
            Vector.MinNative(new Vector<float>(lowest[i..]), new Vector<float>(line[i..])).CopyTo(lowest[i..]);
        for (; i < line.Length; i++) lowest[i] = MathF.Min(lowest[i], line[i]);
    }

    /// <summary>The pixels that a block has a share in.</summary>
    static (int First, int End) Covered(int block, int blocks, int pixels) => (block * pixels / blocks, ((block + 1) * pixels + blocks - 1) / blocks);

    void Ask()
    {
        GL gl = gpu.Gl;
        ref Answer answer = ref answers[last];
        if (answer.Finished != 0) gl.DeleteSync(answer.Finished);
        bool isNew = answer.Buffer == 0;
        if (isNew) answer.Buffer = gl.GenBuffer();
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, answer.Buffer);
        if (isNew) gl.BufferData(BufferTargetARB.PixelPackBuffer, Size, null, BufferUsageARB.StreamRead);
        blocks.Begin();
        gl.ReadPixels(0, 0, Foreground.Columns, Foreground.Rows, PixelFormat.Red, PixelType.Float, null);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        answer.Finished = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    bool TryTake(ref Answer answer)
    {
        GL gl = gpu.Gl;
        // Without a card the last picture is finished by now, and an old answer tells nothing about what moves.
        ulong patience = gpu.IsSoftware ? ulong.MaxValue : 0;
        if (answer.Finished == 0 || gl.ClientWaitSync(answer.Finished, SyncObjectMask.Bit, patience) == GLEnum.TimeoutExpired) return false;
        gl.DeleteSync(answer.Finished);
        answer.Finished = 0;
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, answer.Buffer);
        fixed (float* depths = foreground.Depths) gl.GetBufferSubData(BufferTargetARB.PixelPackBuffer, 0, Size, depths);
        gl.BindBuffer(BufferTargetARB.PixelPackBuffer, 0);
        foreground.Renew(answer.View, answer.Frame);
        return true;
    }
}
