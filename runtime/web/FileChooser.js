const Chooser = {
    open(kinds) {
        const field = Object.assign(document.createElement("input"), {type: "file", accept: kinds});
        field.oncancel = () => _web_chosen(0, 0, 0);
        field.onchange = async () => {
            const [file] = field.files;
            const bytes = new Uint8Array(await file.arrayBuffer());
            withBytes(file.name, (name) => withBytes(bytes, (place, size) => _web_chosen(name, place, size)));
        };
        field.click();
    },
};
